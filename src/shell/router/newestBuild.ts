import { appHost } from '@/native/app';

/** A newer build names its files differently. */
async function isReplaced(): Promise<boolean> {
  const answer = await fetch('/build.json', { cache: 'no-store' });
  const { files } = (await answer.json()) as { files: string[] };
  const own = [...document.scripts].filter(({ src }) => src.startsWith(location.origin));
  return own.some(({ src }) => !files.includes(new URL(src).pathname));
}

/**
 * For a screen whose code can't be loaded: after an update, the server may no longer have what an open page still lacks.
 * The newest build then opens at the same address.
 */
export async function openInNewestBuild(failure: unknown): Promise<never> {
  if (!(await isReplaced().catch(() => false))) throw failure;
  await appHost.reload();
  // Whatever came now would only flash up before the page goes.
  return new Promise(() => {});
}
