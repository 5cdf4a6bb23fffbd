/*
 * Turns what is known of the build and the running update into rows of text for the screen. Each
 * value is worked out with its own fallback: some end in a word such as 'Unknown', others in null,
 * and null rows are dropped at the end.
 */
import { dayAndTime } from '@/core/format';
import type { BuildConfig, Updates } from '@/native/updates/types';

/** An id is told apart by its ends. */
const shortId = (id: string): string => (id.length > 12 ? `${id.slice(0, 8)}…${id.slice(-4)}` : id);

function runningUpdate({ isEnabled, isEmbeddedLaunch, updateId }: Updates): string {
  // An id comes first, even before the check for disabled updates, as it says most exactly what
  // runs.
  if (updateId) return shortId(updateId);
  if (!isEnabled) return 'Disabled';
  return isEmbeddedLaunch ? 'Embedded build' : 'Unavailable';
}

/**
 * The build gives its version as plain text or as an object with a policy, whose name is then
 * shown. What the update reports goes before both.
 */
function runtimeVersion(build: BuildConfig, updates: Updates): string {
  const built = typeof build.runtimeVersion === 'string' ? build.runtimeVersion : build.runtimeVersion?.policy;
  return updates.runtimeVersion || built || 'Unknown';
}

/** Label and value; without what isn't known of every build. */
export function versionRows(build: BuildConfig, updates: Updates): [string, string][] {
  // A versionCode of 0 counts as none, so 'Native build' is left out then.
  const rows: [string, string | null][] = [
    ['App version', build.appVersion || 'Unknown'],
    ['Native build', build.versionCode ? String(build.versionCode) : null],
    ['Runtime version', runtimeVersion(build, updates)],
    ['OTA channel', updates.channel || build.channel],
    ['OTA update', runningUpdate(updates)],
    ['OTA created', dayAndTime(updates.createdAt) || null],
  ];
  // The type guard tells the compiler that no null is left, which a plain filter condition may
  // not.
  return rows.filter((row): row is [string, string] => row[1] !== null);
}
