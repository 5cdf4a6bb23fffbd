const now = Date.now.bind(Date);

/** Somebody locks the phone or turns to another app ("hidden"), or is back ("visible"). */
export function showPage(state: DocumentVisibilityState): void {
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
}

/** Somebody leaves the app, and comes back to it after that time. */
export function beAway(ms: number): void {
  showPage('hidden');
  const ahead = Date.now() - now() + ms;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + ahead);
  showPage('visible');
}
