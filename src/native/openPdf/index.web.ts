import type { OpenPdf } from './types';

/** Long enough for any viewer to have read it. */
const KEPT_MS = 60_000;

/**
 * Whatever somebody sent is shown as a document and nothing else: opened by its own address, a web page among them
 * would run as a part of the app.
 */
export const openPdf = (async (uri) => {
  // Browsers block a tab that doesn't open right at the click.
  const tab = window.open('', '_blank');
  try {
    const answer = await fetch(uri);
    if (!answer.ok) throw new Error(`The document could not be read (${answer.status}).`);
    const address = URL.createObjectURL(new Blob([await answer.blob()], { type: 'application/pdf' }));
    (tab ?? window).location.assign(address);
    setTimeout(() => URL.revokeObjectURL(address), KEPT_MS);
  } catch (error) {
    tab?.close();
    throw error;
  }
}) satisfies OpenPdf;
