import { PickListItem } from '../../../services/reference/pick-list-item';

const fruits =
  'Apple, Apricot, Banana, Blueberry, Cherry, Clementine, Date, Dragon Fruit, Elderberry, Fig, Grape, Grapefruit, Gooseberry, ' +
  'Guava, Jackfruit, Kiwi, Kumquat, Lemon, Lime, Lychee, Mango, Melon, Nectarine, Orange, Peach, Pineapple, Raspberry, ' +
  'Strawberry, Tomato, Watermelon';

/** Long enough that a list of them has to be scrolled. */
export const exampleOptions = fruits.split(', ').map(name => new PickListItem(name, name));
