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

export const findChromium = () => find(chromium);

/** Chromium and ffmpeg, which no npm package brings: found, else installed where this program may do that. */
export async function installSystemTools() {
  const missing = [chromium, ffmpeg].filter((tool) => !find(tool));
  if (missing.length === 0) return;
  const names = missing.map((tool) => tool.name).join(' and ');
  console.log(`Installing ${names} from the system's packages …`);
  const problem = await installPackages(missing.flatMap((tool) => tool.packages));
  const absent = missing.filter((tool) => !find(tool));
  if (absent.length === 0) return;
  const settings = absent.map((tool) => `${tool.setting}=/path/to/${tool.commands[0]}`).join(' ');
  throw new Error(`The tests need ${names}. Install ${names}, or set ${settings}.\n${problem}`);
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

/** Gives the reason when it can't install. */
async function installPackages(packages) {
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
