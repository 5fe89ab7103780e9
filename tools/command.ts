import { spawn } from 'node:child_process';

export interface Outcome {
  succeeded: boolean;
  /** What the command wrote, unless it wrote to the terminal itself. */
  output: string;
}

/** Runs a command of an installed package, or one of the machine. */
export function run(command: string, { quietly = false, env = {} } = {}): Promise<Outcome> {
  return new Promise(resolve => {
    const child = spawn(command, {
      shell: true,
      stdio: ['ignore', quietly ? 'pipe' : 'inherit', quietly ? 'pipe' : 'inherit'],
      env: { ...process.env, ...env },
    });
    let output = '';
    const collect = (part: Buffer) => void (output += part.toString());
    child.stdout?.on('data', collect);
    child.stderr?.on('data', collect);
    child.on('close', code => resolve({ succeeded: code === 0, output }));
  });
}
