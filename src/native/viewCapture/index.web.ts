import { toBlob } from 'html-to-image';

import type { CaptureView } from './types';

const LONGEST_WAIT_MS = 10_000;

/** The library remembers for good that a picture could not be fetched, so it is only asked for those that can be. */
async function makeSure(address: string): Promise<void> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(LONGEST_WAIT_MS) });
  if (!answer.ok) throw new Error(`A picture is missing: ${address}`);
  await answer.blob();
}

let last: string | undefined;

export const captureView: CaptureView = async (view, { width, height, name }) => {
  const element = view as unknown as HTMLElement;
  const shown = new Set([...element.querySelectorAll('img')].map(({ src }) => src));
  await Promise.all([...shown].map(makeSure));
  const picture = await toBlob(element, { canvasWidth: width, canvasHeight: height, pixelRatio: 1 });
  if (!picture) throw new Error('The browser made no picture.');
  if (last) URL.revokeObjectURL(last);
  last = URL.createObjectURL(picture);
  return { uri: last, name };
};
