import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import * as used from './used-font-icons';

/** Includes the old names of icons: "file-alt" is now "file-lines". */
const byName = new Map(
  Object.values<IconDefinition>(used).flatMap(icon =>
    [icon.iconName, ...icon.icon[2]].map(name => [`${icon.prefix} ${name}`, icon]),
  ),
);

export function findFontIcon([prefix, name]: readonly [prefix: string, name: string]): IconDefinition | undefined {
  return byName.get(`${prefix} ${name}`);
}
