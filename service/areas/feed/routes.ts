import type { Area } from '../../area';
import { newestFirst } from '../../clock';
import { number, optional, record, text } from '../../input';
import { page } from '../../paging';
import { follows } from '../people/records';
import { postCard } from './cards';
import { posts } from './posts';

const PAGE_SIZE = 20;
const readQuery = record({
  hide: optional(text(), ''),
  offset: optional(number({ min: 0, max: 1_000_000, whole: true }), 0),
});

export const area: Area = {
  routes(app, { data }) {
    const config = { signIn: 'optional' } as const;
    // Nobody can post clips yet.
    app.get('/api/feed/media/', { config }, (request) => page(request, [], (post) => post));

    /** What the viewer and those whom they follow have posted. */
    app.get('/api/running/feed/', { config }, (request) => {
      const { hide, offset } = readQuery(request.query);
      const me = request.visitor?.id;
      const followed = data.table(follows).filter(({ followerId, accepted }) => followerId === me && accepted);
      const authors = new Set([me, ...followed.map(({ followedId }) => followedId)]);
      const shown = newestFirst(
        data.table(posts).filter(({ authorId, published }) => published !== null && authors.has(authorId)),
      )
        .flatMap((post) => postCard(data, request, post) ?? [])
        .filter(({ kind }) => !hide.split(',').includes(kind));
      const end = offset + PAGE_SIZE;
      return { results: shown.slice(offset, end), nextOffset: end < shown.length ? end : null };
    });
  },
};
