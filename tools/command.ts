import { spawn } from 'node:child_process';

export interface Outcome {
  succeeded: boolean;
  /** The command's output. Empty if it went to the terminal. */
  output: string;
}

/** Runs a shell command, such as one of an installed package. */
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
