import { operatingSystemName } from './operating-system';

it.each([
  { isIos: false, isIpad: false, version: '16', name: 'Android' },
  { isIos: true, isIpad: false, version: '18.2', name: 'iOS' },
  { isIos: true, isIpad: true, version: '13.0', name: 'iOS' },
  { isIos: true, isIpad: true, version: '13.1.2', name: 'iPadOS' },
  { isIos: true, isIpad: true, version: '', name: 'iOS' },
])('calls version "$version" $name', ({ isIos, isIpad, version, name }) => {
  expect(operatingSystemName(isIos, isIpad, version)).toBe(name);
});
