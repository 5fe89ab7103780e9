// `node tools/run.mjs SCRIPT OPTIONS` runs tools/SCRIPT.ts. It works on a fresh clone and on any Node from 20 on: it
// first installs missing packages, one of which is the Node version that the project itself needs.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const [script, ...options] = process.argv.slice(2);

if (!isInstalled()) {
  console.log('Installing packages…');
  const settings = ['--include=dev', '--no-audit', '--no-fund', '--loglevel=error'];
  const { status } = spawnSync('npm', ['ci', ...settings], { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) process.exit(1);
}

const child = spawn('node', [`tools/${script}.ts`, ...options], { stdio: 'inherit' });
process.on('SIGINT', () => undefined); // Ctrl+C reaches the script too, which exits by itself.
process.on('SIGTERM', () => child.kill());
const shell = process.ppid; // When npm is terminated, only its shell gets the signal.
setInterval(() => process.ppid !== shell && child.kill(), 500);
child.on('exit', code => process.exit(code ?? 1));

function isInstalled() {
  const installedList = 'node_modules/.package-lock.json';
  if (!existsSync(installedList)) return false;
  const installed = JSON.parse(readFileSync(installedList, 'utf8')).packages;
  const wanted = JSON.parse(readFileSync('package-lock.json', 'utf8')).packages;
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  );
}
