import { execFile } from 'node:child_process';
import { constants, setPriority } from 'node:os';
import { basename, dirname, join } from 'node:path';

const TIME_LIMIT_MS = 5 * 60_000;

/** Runs one of ffmpeg's programs behind whatever else the computer has to do, and gives what it says. */
export function runVideoTool(
  program: 'ffmpeg' | 'ffprobe',
  args: string[],
  options: { cwd?: string; signal?: AbortSignal } = {},
): Promise<string> {
  const ffmpeg = process.env.FFMPEG_PATH || 'ffmpeg';
  const command = join(dirname(ffmpeg), basename(ffmpeg).replace('ffmpeg', program));
  return new Promise((resolve, reject) => {
    const limits = { timeout: TIME_LIMIT_MS, killSignal: 'SIGKILL' } as const;
    const tool = execFile(command, args, { ...options, ...limits }, (error, output) => {
      const answer = () => (error ? reject(error) : resolve(output));
      const isRunning = tool.pid !== undefined && tool.exitCode === null && tool.signalCode === null;
      // One that was called off still writes for a moment, into a folder that its caller may delete.
      if (isRunning) tool.once('exit', answer);
      else answer();
    });
    if (tool.pid !== undefined) setPriority(tool.pid, constants.priority.PRIORITY_BELOW_NORMAL);
  });
}

export function hasVideoTools(): Promise<boolean> {
  return runVideoTool('ffprobe', ['-version']).then(
    () => true,
    () => false,
  );
}
