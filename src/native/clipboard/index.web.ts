import type { CopyText } from './types';

export const copyText = (async (text) => {
  await navigator.clipboard.writeText(text);
}) satisfies CopyText;
