import { getActiveViewerScope } from '../session/viewer';

/** So long a file that was found counts as being there. */
const TRUST_MS = 60_000;

/** The files that were found since the app started, by whom they are kept for and what they were asked for by. */
const found = new Map<string, { file: string; foundAt: number }>();
const nameOf = (address: string) => `${getActiveViewerScope()} ${address}`;

export const rememberFile = (address: string, file: string): void =>
  void found.set(nameOf(address), { file, foundAt: Date.now() });

/** For a file that goes, or a folder with all that is in it. */
export function forgetFiles(uri: string): void {
  for (const [name, { file }] of found) if (file.startsWith(uri)) found.delete(name);
}

/**
 * The file of a picture that has been shown before, without waiting: a row that scrolls back into sight would otherwise
 * load the remote picture first. Whoever finds `isSure` false looks for the file again.
 */
export function recallFile(address: string): { file: string; isSure: boolean } | undefined {
  const known = found.get(nameOf(address));
  return known && { file: known.file, isSure: Date.now() - known.foundAt < TRUST_MS };
}
