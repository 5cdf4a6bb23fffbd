export const demoAccount = { username: 'ana', password: 'kavel-demo' };

/** As on any day but the first: the app is on the device. */
export async function signIn(page, url, { username, password }) {
  await page.goto(`${url}/auth/login`);
  await page.getByLabel('Email or username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Log in', exact: true }).click();
  await page.waitForURL(/live_feed/, { waitUntil: 'commit' });
  await page.waitForFunction(() => caches.has('current-build'), undefined, { polling: 200, timeout: 60_000 });
}

/** Signs in without the app. */
export async function askForTokens(url, { username, password }) {
  const headers = { 'Content-Type': 'application/json' };
  const body = JSON.stringify({ username, password });
  return (await fetch(`${url}/api/auth/token/`, { method: 'POST', headers, body })).json();
}

/** Runs in the page before its own scripts: puts them where earlier versions of the app kept them. */
export function keepTokens({ access, refresh }) {
  localStorage.setItem('@trenix-token-fallback:accessToken', access);
  localStorage.setItem('@trenix-token-fallback:refreshToken', refresh);
}
