import { existsSync, readFileSync, rmSync } from 'node:fs';
import { provideBrowser } from './browser.ts';
import { run } from './command.ts';

interface Count {
  passed: number;
  failed: number;
  skipped: number;
}

const report = 'dist/test-report.json';
const total: Count = { passed: 0, failed: 0, skipped: 0 };

const [isBuilt] = await Promise.all([
  check('The app builds', 'npm run -s build && npm run -s build:examples'),
  check('Types agree', 'npm run -s types'),
  check('Lint is content', 'npm run -s lint'),
]);

if (isBuilt) await checkSync();

await runTests<{ numPassedTests: number; numFailedTests: number; numPendingTests: number; numTodoTests: number }>(
  `npm run -s unit -- --quiet --reporters=default --reporters=json --output-file=${report}`,
  ({ numPassedTests, numFailedTests, numPendingTests, numTodoTests }) => ({
    passed: numPassedTests,
    failed: numFailedTests,
    skipped: numPendingTests + numTodoTests,
  }),
);

if (!isBuilt) fail('Without a build there are no journeys.');
else if (!(await provideBrowser()))
  fail('The journeys need Chromium or Chrome: install either, or name its path in the setting CHROMIUM.');
else
  await runTests<{ stats: { expected: number; unexpected: number; flaky: number; skipped: number } }>(
    'npm run -s journeys -- --reporter=list,json',
    ({ stats }) => ({ passed: stats.expected + stats.flaky, failed: stats.unexpected, skipped: stats.skipped }),
  );

const { passed, failed, skipped } = total;
console.log(`\n${passed} passed, ${failed} failed${skipped ? `, ${skipped} skipped` : ''}`);
process.exitCode = failed ? 1 : 0;

/** Counts the command as one test, and prints its output only if it fails. */
async function check(name: string, command: string): Promise<boolean> {
  const { succeeded, output } = await run(command, { quietly: true });
  if (succeeded) {
    console.log(`✓ ${name}`);
    total.passed++;
  } else fail(`${name}: no\n${output}`);
  return succeeded;
}

/** Fails if `cap sync` changes the native projects: a new plug-in or version has not been committed there. */
async function checkSync(): Promise<void> {
  const changes = async () => (await run('git diff -- android ios', { quietly: true })).output;
  const before = await changes();
  if (!(await check('The native projects take the build', 'cap sync'))) return;
  const after = await changes();
  if (after !== before) fail(`The native projects are behind: commit what "npx cap sync" has changed.\n${after}`);
}

function fail(message: string): void {
  console.log(`✗ ${message}`);
  total.failed++;
}

async function runTests<Report>(command: string, count: (report: Report) => Count): Promise<void> {
  rmSync(report, { force: true });
  const { succeeded } = await run(command, { env: { PLAYWRIGHT_JSON_OUTPUT_FILE: report } });
  const result = existsSync(report)
    ? count(JSON.parse(readFileSync(report, 'utf8')) as Report)
    : { passed: 0, failed: 0, skipped: 0 };
  if (!succeeded && !result.failed) fail('The run broke down outside of any test.');
  total.passed += result.passed;
  total.failed += result.failed;
  total.skipped += result.skipped;
}
