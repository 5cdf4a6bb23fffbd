import { read } from '@/core/api/fields';
import { extractResults } from '@/core/api/paging';
import { idOf, noItems, withFirstPage, withNextPage, type GrowingList, type Page } from '@/core/edits/growingList';

import { normalizePost, type ActivityPostCard } from './records';

/** What waits for the server comes first, then what the server has, newest first. The next page begins at an offset. */
export interface Feed extends GrowingList<ActivityPostCard, number> {
  /** Posts that were opened by a link or a notification, the newest first. The list may have them as well. */
  opened: readonly ActivityPostCard[];
  /** What the posts were asked for by; null until some have come. */
  filter: string | null;
  /** Somebody is followed since then. What they have posted belongs among these, and the server's pages begin elsewhere. */
  lacksPosts: boolean;
  /** Goes up when the list begins anew: a page that was asked for before would leave a gap. */
  beginning: number;
  /** The server's ids of posts that the viewer has written, by the names that their phone gave them. */
  published: Readonly<Record<string, string>>;
}

export const emptyFeed: Feed = {
  ...noItems,
  opened: [],
  filter: null,
  lacksPosts: false,
  beginning: 0,
  published: {},
};

export const cardsOf = (answer: unknown): ActivityPostCard[] =>
  extractResults(answer)
    .map(normalizePost)
    .filter(({ id }) => id !== '');
const pageOf = (answer: unknown): Page<ActivityPostCard, number> => ({
  items: cardsOf(answer),
  next: read(answer).number('nextOffset', null),
});

/** What was written on this phone may have arrived without an answer. Then it isn't shown as waiting as well. */
function withArrived(feed: Feed, cards: readonly ActivityPostCard[]): Feed {
  const arrived = cards.flatMap(({ clientId, id }) =>
    clientId && feed.published[clientId] !== id ? [[clientId, id]] : [],
  );
  if (arrived.length === 0) return feed;
  return { ...feed, published: { ...feed.published, ...(Object.fromEntries(arrived) as Feed['published']) } };
}

export function withNewest(known: Feed, answer: unknown, filter: string): Feed {
  const page = pageOf(answer);
  const ids = new Set(page.items.map(idOf));
  const goesOn = !known.lacksPosts && known.filter === filter && known.items.some(({ id }) => ids.has(id));
  const feed = withFirstPage(goesOn ? known : { ...known, items: [] }, page, idOf);
  const isLonger = feed.items.length > page.items.length;
  return {
    ...withArrived(feed, page.items),
    next: isLonger && feed.next !== null ? feed.items.length : feed.next,
    filter,
    lacksPosts: false,
    beginning: goesOn ? known.beginning : known.beginning + 1,
  };
}

export function withOlder(known: Feed, answer: unknown, beginning: number): Feed {
  if (known.beginning !== beginning) return known;
  const page = pageOf(answer);
  const feed = withNextPage(known, page, known.next, idOf);
  const { length } = feed.items;
  const isMoved = length > known.items.length;
  // After a deletion the server counts fewer: rather ask for a post twice than miss one.
  const next = page.next && (isMoved ? Math.min(page.next, length) : Math.max(page.next, known.next ?? 0));
  return { ...withArrived(feed, page.items), next };
}

export function changeCard(feed: Feed, id: string, change: (card: ActivityPostCard) => ActivityPostCard): Feed {
  const within = (cards: readonly ActivityPostCard[]) => cards.map((card) => (card.id === id ? change(card) : card));
  return { ...feed, items: within(feed.items), opened: within(feed.opened) };
}

/** The server's own card in the place of what the phone knew of it. */
export const replaceCard = (feed: Feed, id: string, card: ActivityPostCard | undefined): Feed =>
  card?.id ? changeCard(feed, id, () => card) : feed;

export function withoutCards(feed: Feed, isGone: (card: ActivityPostCard) => boolean): Feed {
  const items = feed.items.filter((card) => !isGone(card));
  const opened = feed.opened.filter((card) => !isGone(card));
  const gone = feed.items.length - items.length;
  if (gone === 0) return opened.length === feed.opened.length ? feed : { ...feed, opened };
  return { ...feed, items, opened, next: feed.next && Math.max(0, feed.next - gone) };
}

export const withCardOnTop = (feed: Feed, card: ActivityPostCard): Feed => ({
  ...feed,
  items: [card, ...feed.items.filter(({ id }) => id !== card.id)],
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
  const isKnown = feed.items.some(({ id }) => id === card.id);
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

type Posts = Pick<Feed, 'items' | 'opened' | 'published'>;

/** The post of that id, also when it had another one before it was on the server. */
export function findCard({ items, opened, published }: Posts, postId: string): ActivityPostCard | undefined {
  const cards = [...items, ...opened];
  return cards.find(({ id }) => String(id) === postId) ?? cards.find(({ id }) => id === published[postId]);
}
