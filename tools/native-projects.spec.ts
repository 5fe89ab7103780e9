import { readFileSync } from 'node:fs';
import { expect, test } from '@playwright/test';

test('every object in the Xcode project has a unique key, and every key refers to an object', () => {
  const project = readFileSync('ios/App/App.xcodeproj/project.pbxproj', 'utf8');
  const keys = [...project.matchAll(/^\t\t([\dA-F]{24}) .*= \{/gm)].map(([, key]) => key!);
  expect(keys.filter((key, place) => keys.indexOf(key) !== place)).toEqual([]);
  expect(new Set(project.match(/\b[\dA-F]{24}\b/g))).toEqual(new Set(keys));
});
