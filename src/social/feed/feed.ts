import { read } from '@/core/api/fields';
import { extractResults } from '@/core/api/paging';

import { normalizePost, type ActivityPostCard } from './records';

/** The part of the feed that is on the phone. */
export interface Feed {
  /** What waits for the server comes first, then what the server has, newest first. */
  cards: readonly ActivityPostCard[];
  /** Posts that were opened by a link or a notification, the newest first. The list may have them as well. */
  opened: readonly ActivityPostCard[];
  /** Where the next page begins; null after the last one. */
  nextOffset: number | null;
  /** What the cards were asked for by; null until some have come. */
  filter: string | null;
  /** Goes up when the list begins anew: a page that was asked for before doesn't belong to it. */
  beginning: number;
  /** The server's ids of posts that the viewer has written, by the names that their phone gave them. */
  published: Readonly<Record<string, string>>;
}

export const emptyFeed: Feed = {
  cards: [],
  opened: [],
  nextOffset: null,
  filter: null,
  beginning: 0,
  published: {},
};

export const cardsOf = (page: unknown): ActivityPostCard[] =>
  extractResults(page)
    .map(normalizePost)
    .filter(({ id }) => id !== '');
const nextOf = (page: unknown) => read(page).number('nextOffset', null);

/** A card that says the same as before stays the same object, so that it isn't drawn again. */
function reuseKnown(known: readonly ActivityPostCard[], cards: readonly ActivityPostCard[]): ActivityPostCard[] {
  const byId = new Map(known.map((card) => [card.id, card]));
  return cards.map((card) => {
    const before = byId.get(card.id);
    return before && JSON.stringify(before) === JSON.stringify(card) ? before : card;
  });
}

/** What was written on this phone may have arrived without an answer. Then it isn't shown as waiting as well. */
function withArrived(feed: Feed, cards: readonly ActivityPostCard[]): Feed {
  const arrived = cards.flatMap(({ clientId, id }) =>
    clientId && feed.published[clientId] !== id ? [[clientId, id]] : [],
  );
  if (arrived.length === 0) return feed;
  return { ...feed, published: { ...feed.published, ...(Object.fromEntries(arrived) as Feed['published']) } };
}

/** Where the fresh page meets the list, what was loaded below it stays, so that nobody loses their place. */
export function withFirstPage(known: Feed, page: unknown, filter: string): Feed {
  const cards = reuseKnown(known.cards, cardsOf(page));
  const feed = withArrived(known, cards);
  const nextOffset = nextOf(page);
  const ids = new Set(cards.map(({ id }) => id));
  const joint = feed.filter === filter ? feed.cards.findLastIndex(({ id }) => ids.has(id)) : -1;
  if (joint < 0) return { ...feed, cards, nextOffset, filter, beginning: feed.beginning + 1 };
  const below = nextOffset === null ? [] : feed.cards.slice(joint + 1);
  if (below.length === 0) return { ...feed, cards, nextOffset };
  const all = [...cards, ...below];
  return { ...feed, cards: all, nextOffset: feed.nextOffset === null ? null : all.length };
}

/** New posts push older ones onto the next page, which then brings some once more. */
export function withNextPage(known: Feed, page: unknown, beginning: number): Feed {
  if (known.beginning !== beginning) return known;
  const ids = new Set(known.cards.map(({ id }) => id));
  const added = cardsOf(page).filter(({ id }) => !ids.has(id) && ids.add(id));
  const feed = withArrived(known, added);
  const cards = [...feed.cards, ...added];
  const nextOffset = nextOf(page);
  // After a deletion the server counts fewer: rather ask for a post twice than miss one.
  const isBehind = nextOffset !== null && added.length > 0 && cards.length < nextOffset;
  return { ...feed, cards, nextOffset: isBehind ? cards.length : nextOffset };
}

export function changeCard(feed: Feed, id: string, change: (card: ActivityPostCard) => ActivityPostCard): Feed {
  const within = (cards: readonly ActivityPostCard[]) => cards.map((card) => (card.id === id ? change(card) : card));
  return { ...feed, cards: within(feed.cards), opened: within(feed.opened) };
}

/** The server's own card in the place of what the phone knew of it. */
export const replaceCard = (feed: Feed, id: string, card: ActivityPostCard | undefined): Feed =>
  card?.id ? changeCard(feed, id, () => card) : feed;

export function withoutCards(feed: Feed, isGone: (card: ActivityPostCard) => boolean): Feed {
  const cards = feed.cards.filter((card) => !isGone(card));
  const opened = feed.opened.filter((card) => !isGone(card));
  const gone = feed.cards.length - cards.length;
  if (gone === 0) return opened.length === feed.opened.length ? feed : { ...feed, opened };
  return { ...feed, cards, opened, nextOffset: feed.nextOffset && Math.max(0, feed.nextOffset - gone) };
}

export const withCardOnTop = (feed: Feed, card: ActivityPostCard): Feed => ({
  ...feed,
  cards: [card, ...feed.cards.filter(({ id }) => id !== card.id)],
});

/** What waits to be posted stands on top. Of what has arrived already, only the caption can be newer. */
export function withWaiting(
  feed: Feed,
  { clientId, caption }: { clientId: string; caption: string },
  makeCard: () => ActivityPostCard,
): Feed {
  const publishedId = feed.published[clientId];
  return publishedId
    ? changeCard(feed, publishedId, (card) => ({ ...card, caption }))
    : withCardOnTop(feed, makeCard());
}

/** The server has the post of that name now, and its card takes the other's place. */
export function withPublished(feed: Feed, clientId: string, card: ActivityPostCard): Feed {
  const published = { ...feed.published, [clientId]: card.id };
  const isKnown = feed.cards.some(({ id }) => id === card.id);
  return { ...(isKnown ? replaceCard(feed, card.id, card) : withCardOnTop(feed, card)), published };
}

/** The server's answer to who opened a single post. */
export const withOpened = (feed: Feed, card: ActivityPostCard): Feed =>
  card.id === ''
    ? feed
    : {
        ...withArrived(replaceCard(feed, card.id, card), [card]),
        opened: [card, ...feed.opened.filter(({ id }) => id !== card.id)],
      };

interface Posts extends Pick<Feed, 'opened' | 'published'> {
  items: Feed['cards'];
}

/** The post of that id, also when it had another one before it was on the server. */
export function findCard({ items, opened, published }: Posts, postId: string): ActivityPostCard | undefined {
  const cards = [...items, ...opened];
  return cards.find(({ id }) => String(id) === postId) ?? cards.find(({ id }) => id === published[postId]);
}
