import { askForTokens, demoAccount } from './accounts.mjs';

const POSTS = 2000;

/** What the demo community has posted, over and over: runs, texts, photos and films in their natural mix. */
export async function manyPosts(url) {
  const { access } = await askForTokens(url, demoAccount);
  const headers = { Authorization: `Bearer ${access}` };
  const posts = [];
  for (let offset = 0; offset !== null;) {
    const page = await (await fetch(`${url}/api/running/feed/?offset=${offset}`, { headers })).json();
    posts.push(...page.results);
    offset = page.nextOffset;
  }
  return Array.from({ length: POSTS }, (_, index) => ({ ...posts[index % posts.length], id: String(index + 1) }));
}
