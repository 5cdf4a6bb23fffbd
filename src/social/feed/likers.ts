/*
 * Builds a store that holds the people who liked one post and grows by a page with each
 * `loadMore`. The request carries an offset, the answer is turned into typed records, and its
 * `nextOffset` is kept as the start of the page after it.
 */
import { createScreenStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { eachOf } from '@/core/api/paging';
import { loadNextPage, noItems, withNextPage, type GrowingList } from '@/core/edits/growingList';

import { postPath } from './actions/sending';
import { personOf } from './records';

export interface PostLiker {
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
  level: number;
}

/**
 * `personOf` fills in the shared fields; the two read here come after the spread, so they win over
 * fields of the same name.
 */
function likerOf(liker: object): PostLiker {
  const { text, number } = read(liker);
  return { ...personOf(liker), lastName: text('lastName'), level: number('level') };
}

/** Who gave kudos to a post, page by page. For one opening of its sheet. */
export const createLikersStore = (postId: string) =>
  createScreenStore<GrowingList<PostLiker, number>, { loadMore(): Promise<void> }>(
    { ...noItems, next: 0 },
    ({ get, set }) => ({
      loadMore: () =>
        loadNextPage({
          list: get,
          show: set,
          // Pages are joined with the username as key, so it has to be unique among the likers.
          async load(offset) {
            const { data } = await client.get<unknown>(`${postPath(postId)}likers/`, { params: { offset } });
            const page = { items: eachOf(data, likerOf), next: read(data).number('nextOffset', null) };
            set((list) => withNextPage(list, page, offset, ({ username }) => username));
          },
          failure: 'The kudos of a post could not be loaded',
        }),
    }),
  );
