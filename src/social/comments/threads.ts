import { idOf, mergeById, pageOf, withFirstPage, withNextPage, type GrowingList } from '@/core/edits/growingList';

import { isPending, normalizeComment, type Comment, type CommentTargetType } from './records';

type Comments = readonly Comment[];

/** What is said about one thing, as far as the phone knows it. */
export interface CommentThread {
  /** Without the replies. The newest comes first. */
  items: Comments;
  /** The address of the next page; null after the last one. */
  nextPage: string | null;
  /** Where the comments come from: the server, what the device has kept of it, or neither. "gone" is what they were about. */
  answer: 'none' | 'fresh' | 'kept' | 'failed' | 'gone';
  /** The first page is on its way. */
  refreshing: boolean;
  /** The next page is on its way. */
  loading: boolean;
  hasFailedMore: boolean;
  /** By the comment's id, oldest first. Before the others are loaded, these are only the viewer's own new ones. */
  replies: Readonly<Record<string, Comments>>;
  /** Only of comments whose replies are loaded. */
  repliesNextPage: Readonly<Record<string, string | null>>;
  repliesLoading: Readonly<Record<string, boolean>>;
  /** The server's ids of what was written on this phone since the app started, by their ids on the phone. */
  published: Readonly<Record<string, string>>;
}

/** By `threadKey`. */
export type Threads = Readonly<Record<string, CommentThread>>;

export const emptyThread: CommentThread = {
  items: [],
  nextPage: null,
  answer: 'none',
  refreshing: false,
  loading: false,
  hasFailedMore: false,
  replies: {},
  repliesNextPage: {},
  repliesLoading: {},
  published: {},
};

export const threadKey = (targetType: CommentTargetType, targetId: string): string => `${targetType}:${targetId}`;

/** Leaves threads alone that nobody has opened: they come with their next answer. */
export function changeThread(threads: Threads, key: string, change: (thread: CommentThread) => CommentThread): Threads {
  const thread = threads[key];
  return thread ? { ...threads, [key]: change(thread) } : threads;
}

const has = (comments: Comments | undefined, id: string) => comments?.some((comment) => comment.id === id) ?? false;

/** Under which comment a reply stands. */
const parentOf = ({ replies }: CommentThread, id: string) =>
  Object.keys(replies).find((parentId) => has(replies[parentId], id));

const withReplies = (thread: CommentThread, parentId: string, replies: Comments): CommentThread => ({
  ...thread,
  replies: { ...thread.replies, [parentId]: replies },
});

/** Changes a comment or a reply, wherever it stands. */
export function changeComment(thread: CommentThread, id: string, change: (comment: Comment) => Comment): CommentThread {
  const within = (comments: Comments) => comments.map((comment) => (comment.id === id ? change(comment) : comment));
  if (has(thread.items, id)) return { ...thread, items: within(thread.items) };
  const parentId = parentOf(thread, id);
  return parentId === undefined ? thread : withReplies(thread, parentId, within(thread.replies[parentId]!));
}

const countReplies = (thread: CommentThread, parentId: string, count: (before: number) => number) =>
  changeComment(thread, parentId, (parent) => ({ ...parent, replyCount: Math.max(0, count(parent.replyCount)) }));

/** A comment comes on top, a reply last under its comment; one that is there already is renewed in its place. */
export function withComment(thread: CommentThread, comment: Comment): CommentThread {
  const { id, parentId } = comment;
  if (isPending(comment) && thread.published[id] !== undefined) return thread;
  if (has(thread.items, id) || parentOf(thread, id) !== undefined) return changeComment(thread, id, () => comment);
  const onTop = { ...thread, items: [comment, ...thread.items] };
  if (parentId === null) return onTop;
  // The comment that a refused reply was for may be gone. The reply must still be found.
  if (!has(thread.items, parentId)) return isPending(comment) && comment.failure !== null ? onTop : thread;
  const counted = countReplies(thread, parentId, (count) => count + 1);
  return withReplies(counted, parentId, [...(thread.replies[parentId] ?? []), comment]);
}

/** The server has what was written under that name on the phone. */
export const withPublished = (thread: CommentThread, clientId: string, comment: Comment): CommentThread => ({
  ...withComment(thread, comment),
  published: { ...thread.published, [clientId]: comment.id },
});

const withoutKey = <Value>(record: Readonly<Record<string, Value>>, key: string) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => name !== key));

/** The replies go with it. What was written on this phone is found under both of its ids. */
export function withoutComment(thread: CommentThread, idOrClientId: string): CommentThread {
  const id = thread.published[idOrClientId] ?? idOrClientId;
  const without = (comments: Comments) => comments.filter((comment) => comment.id !== id);
  if (has(thread.items, id)) {
    return {
      ...thread,
      items: without(thread.items),
      replies: withoutKey(thread.replies, id),
      repliesNextPage: withoutKey(thread.repliesNextPage, id),
    };
  }
  const parentId = parentOf(thread, id);
  if (parentId === undefined) return thread;
  const counted = countReplies(thread, parentId, (count) => count - 1);
  return withReplies(counted, parentId, without(thread.replies[parentId]!));
}

/** What was written on this phone may have arrived without an answer. Then it isn't shown as waiting as well. */
function withArrived(thread: CommentThread, comments: Comments): CommentThread {
  const arrived = comments.flatMap(({ clientId, id }) => (clientId === null ? [] : [[clientId, id]]));
  return { ...thread, published: { ...thread.published, ...Object.fromEntries(arrived) } };
}

export const listOf = ({ items, nextPage, loading, hasFailedMore }: CommentThread): GrowingList<Comment> => ({
  items,
  next: nextPage,
  isLoadingMore: loading,
  hasFailedMore,
});

const withList = (thread: CommentThread, { items, next, hasFailedMore }: GrowingList<Comment>): CommentThread => ({
  ...withArrived(thread, items),
  items,
  nextPage: next,
  hasFailedMore,
});

/** What was loaded below the first page stays, unless the list begins `afresh`. */
export function withNewest(thread: CommentThread, answer: unknown, afresh: boolean): CommentThread {
  const known = listOf(thread);
  const before = afresh ? { ...known, items: [] } : known;
  return withList(thread, withFirstPage(before, pageOf(answer, normalizeComment), idOf));
}

export const withOlder = (thread: CommentThread, address: string, answer: unknown): CommentThread =>
  withList(thread, withNextPage(listOf(thread), pageOf(answer, normalizeComment), address, idOf));

/** `isFirst` when the replies begin anew. */
export function withReplyPage(thread: CommentThread, parentId: string, page: unknown, isFirst: boolean): CommentThread {
  const { items, next } = pageOf(page, normalizeComment);
  const replies = mergeById(isFirst ? [] : (thread.replies[parentId] ?? []), items);
  const known = withArrived(thread, items);
  const counted = next === null ? countReplies(known, parentId, () => replies.length) : known;
  return {
    ...withReplies(counted, parentId, replies),
    repliesNextPage: { ...thread.repliesNextPage, [parentId]: next },
  };
}

/** What goes with a comment, and what was said last of all that stays. */
export function partedBy({ items, replies }: CommentThread, id: string): { goes: Comments; newest: Comment | null } {
  const all = items.flatMap((comment) => [comment, ...(replies[comment.id] ?? [])]);
  const isGoing = (comment: Comment) => comment.id === id || comment.parentId === id;
  const [newest = null] = all
    .filter((comment) => !isGoing(comment))
    .sort((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt));
  return { goes: all.filter(isGoing), newest };
}

/** With the replies, also those that aren't loaded, and without what the server refused: nobody else sees that. */
export function countThread({ items, replies }: CommentThread): number {
  const refused = [items, ...Object.values(replies)].flat().filter((one) => isPending(one) && one.failure !== null);
  return items.reduce(
    (count, { id, replyCount }) => count + 1 + Math.max(replyCount, replies[id]?.length ?? 0),
    -refused.length,
  );
}

/** How many replies a comment has beside the loaded ones. */
export const hiddenReplies = ({ replies }: Pick<CommentThread, 'replies'>, { id, replyCount }: Comment): number =>
  Math.max(0, replyCount - (replies[id]?.length ?? 0));
