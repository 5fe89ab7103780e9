import { parseArgs } from 'node:util';
import { type PracticeServer, startPracticeServer } from '../back-office/server.ts';
import { run } from './command.ts';

for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, () => {
    console.log('\nStopped.');
    process.exit();
  });

const { values } = parseArgs({
  options: { port: { type: 'string', default: '4300' }, examples: { type: 'boolean', default: false } },
});
const port = Number(values.port);
if (!Number.isInteger(port) || port < 1 || port > 65_535)
  fail(`--port takes a number up to 65535, not "${values.port}".`);

console.log('Building the app…');
const build = await run(`npm run ${values.examples ? 'build:examples' : 'build'}`, { quietly: true });
if (!build.succeeded) fail(build.output);

const server = await startFrom(port);
console.log(`
The app is at ${server.url}${values.examples ? '/examples' : ''} with a practice back office behind it. Sign in as

${server.office.users
  .filter(user => !user.blocked)
  .slice(0, 2)
  .map(({ loginName, password, about }) => `  ${loginName.padEnd(8)}${password.padEnd(14)}${about}`)
  .join('\n')}

Ctrl+C stops it.`);

/** Starts the server on the first free port from this one on. */
async function startFrom(port: number): Promise<PracticeServer> {
  try {
    return await startPracticeServer({ port, app: `dist/${values.examples ? 'examples' : 'app'}/browser` });
  } catch (error) {
    if (!['EADDRINUSE', 'EACCES'].includes((error as NodeJS.ErrnoException).code ?? '')) throw error;
    return startFrom(port + 1);
  }
}

function fail(message: string): never {
  console.error(message);
  process.exit(1);
}
