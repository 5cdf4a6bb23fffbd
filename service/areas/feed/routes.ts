/*
 * Serves the running feed to signed-in and anonymous visitors alike. It gathers the viewer's own
 * posts and those of people whom they follow with an accepted request, drops unpublished posts and
 * the kinds listed in `hide`, sorts newest first and cuts out a page before the cards are built.
 */
import type { Area } from '../../area';
import { newestFirst } from '../../clock';
import { optional, record, text } from '../../input';
import { follows } from '../people/records';
import { postCard } from './cards';
import { seedFeed } from './demo/seed';
import { readOffset, sliceFrom } from './offsets';
import { kindOf, posts } from './posts';

const readQuery = record({ hide: optional(text(), '') });

export const area: Area = {
  after: ['people', 'running'],
  demo: ({ data }) => seedFeed(data),

  routes(app, { data }) {
    /** What the viewer and those whom they follow have posted. */
    app.get('/api/running/feed/', { config: { signIn: 'optional' } }, (request) => {
      const hidden = readQuery(request.query).hide.split(',');
      const me = request.visitor?.id;
      const followed = data.table(follows).filter(({ followerId, accepted }) => followerId === me && accepted);
      // The viewer is in the set as well, so their own posts show without a follow. Without a
      // sign-in `me` is undefined here.
      const authors = new Set([me, ...followed.map(({ followedId }) => followedId)]);
      const shown = data
        .table(posts)
        .filter((post) => post.published !== null && authors.has(post.authorId) && !hidden.includes(kindOf(post)));
      return sliceFrom(newestFirst(shown), readOffset(request.query), (post) => postCard(data, request, post));
    });
  },
};
