// Where a phone finds the local service once the computer's port is handed to it (`adb reverse tcp:4000 tcp:4000`).
const LOCAL_SERVICE = 'http://localhost:4000';

/** The API server's address, without "/" at its end. In the browser the server also serves the page itself. */
export const BASE_URL = (process.env.EXPO_PUBLIC_API_URL || globalThis.location?.origin || LOCAL_SERVICE).replace(
  /\/+$/,
  '',
);

/** The product's web site, where shared links lead. Without the setting it is where the API is. */
export const WEB_SITE = (process.env.EXPO_PUBLIC_WEB_URL || BASE_URL).replace(/\/+$/, '');

/** Makes an address that the server sent absolute, and gives it the scheme under which the server is reached. */
export function getFullUrl(address: string | null | undefined): string | null {
  if (!address) return null;
  const scheme = /^https?:/i.exec(BASE_URL)?.[0] ?? 'https:';
  if (/^https?:\/\//i.test(address)) return address.replace(/^https?:/i, scheme);
  if (address.startsWith('//')) return scheme + address;
  return BASE_URL + (address.startsWith('/') ? '' : '/') + address;
}
