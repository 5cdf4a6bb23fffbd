/** Somebody leaves the app, and comes back to it after that time. */
export function beAway(ms: number): void {
  const visibility = jest.spyOn(document, 'visibilityState', 'get');
  const become = (state: DocumentVisibilityState) => {
    visibility.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const now = Date.now.bind(Date);
  become('hidden');
  jest.spyOn(Date, 'now').mockImplementation(() => now() + ms);
  become('visible');
}
