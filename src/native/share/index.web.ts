import type { Share } from './types';

const isClosed = (error: unknown) => error instanceof DOMException && error.name === 'AbortError';

export const share: Share = async ({ message, url }) => {
  if (!navigator.share) {
    await navigator.clipboard.writeText(message);
    return 'copied';
  }
  try {
    await navigator.share({ text: message, url });
  } catch (error) {
    if (!isClosed(error)) throw error;
  }
  return 'offered';
};
