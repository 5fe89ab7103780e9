import { readFileSync, writeFileSync } from 'node:fs';
import { run } from './command.ts';
import { allowRelay, readReleaseSettings } from './release-settings.ts';

const { environment, problems } = readReleaseSettings(process.env);
if (problems.length) {
  console.error(
    ['A release takes these from the environment; they are missing or malformed:', ...problems].join('\n  '),
  );
  process.exit(1);
}
writeFileSync(
  'src/environments/environment.release.ts',
  `import type { Environment } from './environment.model';\n
export const environment: Environment = ${JSON.stringify(environment, undefined, 2)};\n`,
);
const { succeeded } = await run('ng build -c release');
if (!succeeded) process.exit(1);
const page = 'dist/app/browser/index.html';
writeFileSync(page, allowRelay(readFileSync(page, 'utf8'), process.env['BRIMLEY_RELAY_ADDRESS']!));
