import { writeFileSync } from 'node:fs';
import { run } from './command.ts';
import { readReleaseSettings } from './release-settings.ts';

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
process.exit(succeeded ? 0 : 1);
