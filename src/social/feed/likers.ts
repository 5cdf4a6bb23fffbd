import { createScreenStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { eachOf } from '@/core/api/paging';
import { logFailure } from '@/core/logFailure';

import { postPath } from './actions/sending';
import { personOf } from './records';

export interface PostLiker {
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
  level: number;
}

function likerOf(liker: object): PostLiker {
  const { text, number } = read(liker);
  return { ...personOf(liker), lastName: text('lastName'), level: number('level') };
}

interface Likers {
  likers: readonly PostLiker[];
  isLoading: boolean;
  /** Nobody answered the last question. */
  hasFailed: boolean;
}

const nobodyYet: Likers = { likers: [], isLoading: false, hasFailed: false };

/** Who gave kudos to a post, page by page. For one opening of its sheet. */
export const createLikersStore = (postId: string) =>
  createScreenStore<Likers, { loadMore(): Promise<void> }>(nobodyYet, ({ get, set }) => {
    let offset: number | null = 0;
    return {
      async loadMore() {
        if (get().isLoading || offset === null) return;
        set({ isLoading: true, hasFailed: false });
        try {
          const { data } = await client.get<unknown>(`${postPath(postId)}likers/`, { params: { offset } });
          const { number } = read(data);
          const known = new Set(get().likers.map(({ username }) => username));
          // Who gave kudos meanwhile pushes others onto the next page.
          const added = eachOf(data, likerOf).filter(({ username }) => !known.has(username));
          set({ likers: [...get().likers, ...added] });
          offset = number('nextOffset', null);
        } catch (error) {
          logFailure('The kudos of a post could not be loaded', error);
          set({ hasFailed: true });
        }
        set({ isLoading: false });
      },
    };
  });
