import { cacheKeyForRequest, deleteJsonCache } from '@/core/cache/jsonCache';
import { ApiRequestError, isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { getIsOnline } from '@/core/connectivity';
import type { createEditedCopy } from '@/core/edits/editedCopy';
import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';

import { FEED_PATH, postPath } from './actions/sending';
import { cardsOf, findCard, withOpened, withoutCards, type Feed } from './feed';
import { normalizePost, type ActivityPostCard } from './records';

/** "gone" is the server's word; without an answer nobody knows. */
export type PostAnswer = 'known' | 'gone' | 'unanswered';

interface Posts {
  copy: Pick<ReturnType<typeof createEditedCopy<Feed>>, 'load' | 'read' | 'show' | 'update'>;
  shown(): Parameters<typeof findCard>[0] & { isKnown: boolean; refresh(): Promise<void> };
}

/** Also as the page of a server that has no such address. */
const isNotThere = (error: unknown): boolean =>
  error instanceof ApiRequestError && [404, 405].includes(error.response?.status ?? 0);

/** Asks for one post, also one that the loaded feed doesn't reach. */
export function createPostLoader({ copy, shown }: Posts): (postId: string) => Promise<PostAnswer> {
  /** Where posts have an address of their own, one that isn't there is gone. */
  let givesSinglePosts = false;

  const forget = (id: string): PostAnswer => {
    copy.update((feed) => withoutCards(feed, (card) => card.id === id));
    copy.show();
    deleteJsonCache(cacheKeyForRequest(postPath(id))).catch((error: unknown) =>
      logFailure('A deleted post is still kept', error),
    );
    return 'gone';
  };

  /** Not every server gives a single post, but all have the feed. */
  const lookInFeed = async (id: string, known: ActivityPostCard | undefined): Promise<PostAnswer> => {
    const ask = async () => (await client.get<unknown>(FEED_PATH)).data;
    const page = await copy.read({ name: `post ${id} in the feed`, ask }, (feed, answer) => {
      const found = cardsOf(answer).find((card) => card.id === id);
      return found ? withOpened(feed, found) : feed;
    });
    copy.show();
    const cards = cardsOf(page);
    if (cards.some((card) => card.id === id)) return 'known';
    const isFurtherDown =
      known !== undefined &&
      read(page).number('nextOffset', null) !== null &&
      Date.parse(known.createdAt) < Date.parse(cards.at(-1)?.createdAt ?? '');
    return isFurtherDown ? 'known' : forget(id);
  };

  return async (postId) => {
    const card = findCard(shown(), postId);
    // What the feed knows of it is newer than what the device has kept of the single post.
    if (card && (card.pending || !getIsOnline())) return 'known';
    // Whoever opens the app by a notification without reception finds the post in what the device has kept.
    const feed = card || shown().isKnown ? undefined : shown().refresh();
    const id = card?.id ?? postId;
    const path = postPath(id);
    const accept = (known: Feed, answer: unknown) => {
      givesSinglePosts = true;
      return withOpened(known, normalizePost(answer));
    };
    try {
      if (card) await copy.read({ name: path, ask: async () => (await client.get<unknown>(path)).data }, accept);
      else {
        const { error } = await copy.load({ path }, accept);
        if (error) throw error;
      }
      copy.show();
    } catch (error) {
      if (isRefusedWith(error, 403) || (givesSinglePosts && isRefusedWith(error, 404))) return forget(id);
      try {
        if (isNotThere(error)) return await lookInFeed(id, card);
        logFailure('Failed to load a post', error);
      } catch (feedError) {
        logFailure('Failed to look for a post in the feed', feedError);
      }
      await feed;
    }
    return findCard(shown(), postId) ? 'known' : 'unanswered';
  };
}
