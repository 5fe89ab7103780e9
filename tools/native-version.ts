/**
 * Runs after every `npx cap sync` and gives both native projects the version from package.json and a build number. The
 * stores only accept an upload whose build number is higher than that of the last one.
 */
import { readFileSync, writeFileSync } from 'node:fs';

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };
const build = process.env['BRIMLEY_BUILD_NUMBER'] || String(Math.floor(Date.now() / 60_000)); // minutes since 1970
const highestOfAndroid = 2_100_000_000;
if (!/^[1-9]\d*$/.test(build) || Number(build) > highestOfAndroid) {
  console.error(`BRIMLEY_BUILD_NUMBER must be a whole number from 1 to ${highestOfAndroid}, not "${build}".`);
  process.exit(1);
}
writeFileSync('android/version.properties', `name = ${version}\ncode = ${build}\n`);
writeFileSync('ios/App/Version.xcconfig', `MARKETING_VERSION = ${version}\nCURRENT_PROJECT_VERSION = ${build}\n`);
