/** The user id that an access token names, as the server wrote it; null when there is none or it can't be read. */
export function viewerIdFromToken(token: string | null | undefined): string | number | null {
  const payload = token?.split('.')[1]?.replace(/-/g, '+').replace(/_/g, '/');
  if (!payload) return null;
  try {
    const text = atob(payload.padEnd(Math.ceil(payload.length / 4) * 4, '='));
    // `atob` gives one character for each byte, which is wrong for names with umlauts.
    const bytes = Uint8Array.from(text, (character) => character.charCodeAt(0));
    const { user_id: userId, sub } = JSON.parse(new TextDecoder().decode(bytes));
    const id: unknown = userId ?? sub;
    return typeof id === 'string' || typeof id === 'number' ? id : null;
  } catch {
    return null;
  }
}

/** The same id as a number above 0, for those who can't work with anything else. */
export function numericViewerId(token: string | null | undefined): number | null {
  const id = Number(viewerIdFromToken(token));
  return Number.isFinite(id) && id > 0 ? id : null;
}
