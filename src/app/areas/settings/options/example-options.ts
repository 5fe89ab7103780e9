import { PickListItem } from '../../../services/reference/pick-list-item';

const fruits: readonly (readonly [value: number, description: string])[] = [
  [1, 'Apple'],
  [2, 'Apricot'],
  [3, 'Banana'],
  [4, 'Blueberry'],
  [5, 'Cherry'],
  [6, 'Clementine'],
  [7, 'Date'],
  [8, 'Dragon Fruit'],
  [9, 'Elderberry'],
  [10, 'Fig'],
  [12, 'Grape'],
  [13, 'Grapefruit'],
  [14, 'Gooseberry'],
  [15, 'Guava'],
  [16, 'Jackfruit'],
  [17, 'Kiwi'],
  [18, 'Kumquat'],
  [19, 'Lemon'],
  [20, 'Lime'],
  [21, 'Lychee'],
  [22, 'Mango'],
  [23, 'Melon'],
  [24, 'Nectarine'],
  [25, 'Orange'],
  [26, 'Peach'],
  [27, 'Pineapple'],
  [28, 'Raspberry'],
  [29, 'Strawberry'],
  [30, 'Tomato'],
  [31, 'Watermelon'],
];

/** Long enough that a list of them has to be scrolled. */
export const exampleOptions = fruits.map(([value, description]) => new PickListItem(value, description));
