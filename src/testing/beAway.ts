const now = Date.now.bind(Date);

/** Somebody leaves the app, and comes back to it after that time. */
export function beAway(ms: number): void {
  const visibility = jest.spyOn(document, 'visibilityState', 'get');
  const become = (state: DocumentVisibilityState) => {
    visibility.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  become('hidden');
  const ahead = Date.now() - now() + ms;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + ahead);
  become('visible');
}
