/** Runs after every `npx cap sync`. Android's build reads the version from package.json itself, Xcode can't. */
import { readFileSync, writeFileSync } from 'node:fs';

const project = 'ios/App/App.xcodeproj/project.pbxproj';
const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };
writeFileSync(
  project,
  readFileSync(project, 'utf8').replace(/(MARKETING|CURRENT_PROJECT)_VERSION = [^;]*/g, `$1_VERSION = ${version}`),
);
