import { accessSync, constants, statSync } from 'node:fs';
import path from 'node:path';

import { runQuietly } from '../processes.mjs';

const chromium = {
  name: 'Chromium',
  setting: 'CHROMIUM_PATH',
  commands: ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome'],
  // Without a font no text has a size, and a test finds nothing that it could press.
  packages: ['chromium', 'fonts-liberation'],
};
const ffmpeg = { name: 'ffmpeg', setting: 'FFMPEG_PATH', commands: ['ffmpeg'], packages: ['ffmpeg'] };
/** Chromium without anything that belongs to a window. Not every system has a package of it. */
const headlessShell = {
  name: 'the headless shell of Chromium',
  setting: chromium.setting,
  commands: ['chromium-headless-shell', 'chrome-headless-shell'],
  packages: ['chromium-headless-shell'],
};

export const findChromium = () => find(chromium);

/** Takes half the processor time, and has no camera, microphone or notifications. Where it is missing: all of Chromium. */
export const findHeadlessShell = () => find(headlessShell) ?? findChromium();

/** Chromium and ffmpeg, which no npm package brings: found, else installed where this program may do that. */
export async function installSystemTools() {
  const missing = [chromium, ffmpeg].filter((tool) => !find(tool));
  if (missing.length > 0) {
    const problem = await install(missing);
    const absent = missing.filter((tool) => !find(tool));
    if (absent.length > 0) {
      const names = absent.map((tool) => tool.name).join(' and ');
      const settings = absent.map((tool) => `${tool.setting}=/path/to/${tool.commands[0]}`).join(' ');
      throw new Error(`The tests need ${names}. Install ${names}, or set ${settings}.\n${problem}`);
    }
  }
  if (!find(headlessShell)) await install([headlessShell]);
}

function find({ setting, commands }) {
  const named = process.env[setting];
  if (named) return isProgram(named) ? named : undefined;
  const folders = (process.env.PATH ?? '').split(path.delimiter).filter(Boolean);
  return folders.flatMap((folder) => commands.map((command) => path.join(folder, command))).find(isProgram);
}

function isProgram(file) {
  try {
    accessSync(file, constants.X_OK);
    return statSync(file).isFile();
  } catch {
    return false;
  }
}

/** Gives the reason when it can't. */
async function install(tools) {
  if (!find({ commands: ['apt-get'] })) return 'Only apt-get could have installed what is missing.';
  console.log(`Installing ${tools.map((tool) => tool.name).join(' and ')} from the system's packages …`);
  const packages = tools.flatMap((tool) => tool.packages);
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo', '--non-interactive'];
  const steps = [
    ['apt-get', 'update'],
    ['apt-get', 'install', '--yes', '--no-install-recommends', ...packages],
  ];
  for (const step of steps) {
    const [command, ...args] = [...asRoot, ...step];
    const { code, output } = await runQuietly(command, args, { env: { DEBIAN_FRONTEND: 'noninteractive' } });
    if (code !== 0) return `Installing them here failed: ${output.trim().split('\n').slice(-3).join('\n')}`;
  }
  return '';
}
