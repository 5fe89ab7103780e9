import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import * as used from './used-font-icons';

/** Most icons answer to older names too: "file-alt" is now "file-lines". */
const byName = new Map(
  Object.values<IconDefinition>(used).flatMap(icon =>
    [icon.iconName, ...icon.icon[2]].map(name => [`${icon.prefix} ${name}`, icon]),
  ),
);

export function findFontIcon([prefix, name]: readonly [prefix: string, name: string]): IconDefinition | undefined {
  return byName.get(`${prefix} ${name}`);
}
