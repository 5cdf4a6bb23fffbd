import type { Share, ShareFile } from './types';

const isClosed = (error: unknown) => error instanceof DOMException && error.name === 'AbortError';

async function offer(content: ShareData): Promise<'offered'> {
  try {
    await navigator.share(content);
  } catch (error) {
    if (!isClosed(error)) throw error;
  }
  return 'offered';
}

export const share: Share = async ({ message, url }) => {
  if (!navigator.share) {
    await navigator.clipboard.writeText(message);
    return 'copied';
  }
  return offer({ text: message, url });
};

export const shareFile: ShareFile = async ({ uri, name, mimeType }, title) => {
  const content = await (await fetch(uri)).blob();
  const shared = { title, files: [new File([content], name, { type: mimeType })] };
  return navigator.canShare?.(shared) ? offer(shared) : 'unavailable';
};
