import type { OpenUrl } from './types';

/** In the same tab: browsers block a new one that doesn't open right at a click. */
export const openUrl = (async (url) => {
  const { protocol, href } = new URL(url, window.location.href);
  if (!/^https?:$/.test(protocol)) throw new Error(`${protocol} is no web page.`);
  window.location.assign(href);
}) satisfies OpenUrl;
