/**
 * Writes the version from package.json and a new build number into both native projects. Capacitor runs this script
 * after every `npx cap sync`. The stores reject an upload unless its build number is higher than the previous one.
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
