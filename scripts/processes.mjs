import { spawn } from 'node:child_process';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = path.resolve(fileURLToPath(import.meta.url), '../..');

const running = new Set();
/** Set once this program is asked to end: the exit code that it then has. */
let endingWith;

/** Where the command of an installed package lies; Node runs it on every system in the same way. */
export const tools = {
  eslint: 'node_modules/eslint/bin/eslint.js',
  expo: 'node_modules/expo/bin/cli',
  jest: 'node_modules/jest/bin/jest.js',
  playwright: 'node_modules/@playwright/test/cli.js',
  prettier: 'node_modules/prettier/bin/prettier.cjs',
  typescript: 'node_modules/typescript/bin/tsc',
};

/** Starts a program in the repository's folder. It ends with this one. */
export function start(command, args, options = {}) {
  const child = spawn(command, args, {
    cwd: root,
    stdio: 'inherit',
    ...options,
    env: { ...process.env, ...options.env },
  });
  running.add(child);
  child.once('close', () => {
    running.delete(child);
    if (endingWith !== undefined && running.size === 0) process.exit(endingWith);
  });
  return child;
}

/** Runs a program to its end; fails when the program does. */
export function run(command, args, options) {
  return new Promise((resolve, reject) => {
    const child = start(command, args, options);
    child.once('error', reject);
    child.once('close', (code, signal) => {
      if (code === 0) resolve();
      else reject(new Error(`${[path.basename(command), ...args].join(' ')} ended with ${signal ?? `code ${code}`}`));
    });
  });
}

/** Like `run`, but keeps what the program says, and gives its exit code instead of failing. */
export function runQuietly(command, args, options) {
  return new Promise((resolve) => {
    const child = start(command, args, { ...options, stdio: ['ignore', 'pipe', 'pipe'] });
    const output = [];
    child.stdout.on('data', (data) => output.push(data));
    child.stderr.on('data', (data) => output.push(data));
    const end = (code) => resolve({ code, output: Buffer.concat(output).toString() });
    child.once('error', (error) => {
      output.push(Buffer.from(String(error)));
      end(-1);
    });
    child.once('close', (code) => end(code ?? -1));
  });
}

/** Runs a command of this repository: what goes wrong is said in a sentence, and Ctrl+C ends what it has started. */
export async function runScript(work) {
  endTogether();
  try {
    await work();
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}

function endTogether() {
  for (const [signal, code] of Object.entries({ SIGINT: 130, SIGTERM: 143, SIGHUP: 129 })) {
    process.once(signal, () => {
      if (running.size === 0) process.exit(code);
      endingWith = code;
      for (const child of running) child.kill(signal);
      setTimeout(() => {
        for (const child of running) child.kill('SIGKILL');
      }, 5000).unref();
    });
  }
}
