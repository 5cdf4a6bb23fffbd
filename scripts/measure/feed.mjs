const POSTS = 2000;

export const demoAccount = { username: 'ana', password: 'kavel-demo' };

/** What the demo community has posted, over and over: runs, texts, photos and films in their natural mix. */
export async function manyPosts(url) {
  const ask = async (path, options) => (await fetch(url + path, options)).json();
  const { access } = await ask('/api/auth/token/', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(demoAccount),
  });
  const posts = [];
  for (let offset = 0; offset !== null;) {
    const page = await ask(`/api/running/feed/?offset=${offset}`, { headers: { Authorization: `Bearer ${access}` } });
    posts.push(...page.results);
    offset = page.nextOffset;
  }
  return Array.from({ length: POSTS }, (_, index) => ({ ...posts[index % posts.length], id: String(index + 1) }));
}
