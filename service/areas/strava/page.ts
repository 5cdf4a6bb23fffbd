/**
 * Builds the pages of the linking step as strings: one that asks for consent and one for an
 * address that no longer works. Both share a frame that inserts its content as it is, so names and
 * addresses must pass through `escapeHtml` first, which turns `<` into `&#60;`. The form names no
 * action, so the browser posts to the address it is on, with the `state` in it.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/**
 * The style stands inline because the route's content security policy allows nothing else; a
 * linked stylesheet, script or image would be blocked.
 */
const page = (content: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Connect your watch</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #f4f4f2; color: #1d1d1b; font: 17px/1.5 system-ui, sans-serif; }
  main { width: min(100% - 48px, 360px); }
  h1 { margin: 0 0 12px; font-size: 26px; line-height: 1.2; }
  p { margin: 0 0 28px; color: #555; }
  small { display: block; margin-top: 28px; color: #767676; font-size: 14px; }
  button, a { display: block; box-sizing: border-box; width: 100%; min-height: 52px; border-radius: 8px; font: inherit; font-weight: 600; line-height: 52px; text-align: center; text-decoration: none; }
  button { border: 0; background: #c2410c; color: #fff; cursor: pointer; }
  a { color: #444; }
  :focus-visible { outline: 3px solid #1d4ed8; outline-offset: 2px; }
</style>
<main>
${content}
</main>
</html>
`;

/** Stands for the page on which the other service asks its athlete. */
export const askingPage = (athlete: string, username: string, client: string) =>
  page(`  <h1>Share your activities with Kavel?</h1>
  <p>Runs and walks that your watch records will be sent to the Kavel account <b>${escapeHtml(username)}</b>.</p>
  <form method="post" enctype="text/plain"><button>Allow</button></form>
  <a href="${escapeHtml(client)}">Not now</a>
  <small>Signed in as ${escapeHtml(athlete)}. This page belongs to the demo and stands for Strava's own; nothing leaves this computer.</small>`);

/**
 * Holds nothing about a person, so it is built once at load.
 */
export const EXPIRED_PAGE = page(`  <h1>This page has expired</h1>
  <p>Go back to Kavel and connect your account again.</p>`);
