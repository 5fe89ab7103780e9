import { execFileSync } from 'node:child_process';
import { copyFileSync, existsSync, mkdirSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { expect, test } from '@playwright/test';

test('every object in the Xcode project has a unique key, and every key refers to an object', () => {
  const project = readFileSync('ios/App/App.xcodeproj/project.pbxproj', 'utf8');
  const keys = [...project.matchAll(/^\t\t([\dA-F]{24}) .*= \{/gm)].map(([, key]) => key!);
  expect(keys.filter((key, place) => keys.indexOf(key) !== place)).toEqual([]);
  expect(new Set(project.match(/\b[\dA-F]{24}\b/g))).toEqual(new Set(keys));
});

test("no plug-in asks for ProGuard rules that Android's build tools no longer have", () => {
  const settings = readFileSync('android/capacitor.settings.gradle', 'utf8');
  const scripts = [...settings.matchAll(/'\.\.\/(node_modules\/.*)'/g)]
    .flatMap(([, folder]) => [`${folder}/build.gradle`, `${folder}/build.gradle.kts`])
    .filter(existsSync);
  expect(scripts.length).toBeGreaterThan(10);
  expect(scripts.filter(script => readFileSync(script, 'utf8').includes('proguard-android.txt'))).toEqual([]);
});

test('both native projects get the version and a build number that rises', () => {
  const folder = test.info().outputPath('project');
  mkdirSync(`${folder}/android`, { recursive: true });
  mkdirSync(`${folder}/ios/App`, { recursive: true });
  copyFileSync('package.json', `${folder}/package.json`);
  const buildNumber = (given: string) => {
    const env = { ...process.env, BRIMLEY_BUILD_NUMBER: given };
    execFileSync('node', [resolve('tools/native-version.ts')], { cwd: folder, env, stdio: 'pipe' });
    const [android] = /(?<=^code = )\d+$/m.exec(readFileSync(`${folder}/android/version.properties`, 'utf8'))!;
    expect(readFileSync(`${folder}/ios/App/Version.xcconfig`, 'utf8')).toMatch(
      new RegExp(`^MARKETING_VERSION = \\d+\\.\\d+\\.\\d+\nCURRENT_PROJECT_VERSION = ${android}\n$`),
    );
    return Number(android);
  };
  expect(buildNumber('42')).toBe(42);
  expect(buildNumber('')).toBeGreaterThan(29_000_000);
  for (const malformed of ['1.2', '0', '2100000001']) expect(() => buildNumber(malformed)).toThrow(malformed);
});
