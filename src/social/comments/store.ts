import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { loadNextPage } from '@/core/edits/growingList';
import { read } from '@/core/api/fields';
import { secureRandomUuid } from '@/core/installation';
import { logFailure } from '@/core/logFailure';
import { discardFailedAction } from '@/core/queue/store';

import { commentPath, COMMENTS_PATH, queueComment, queueDelete, queueLike, queueReply } from './actions';
import { keptInputs, type CommentInput } from './keptInputs';
import { isPending, type Comment, type CommentTargetType } from './records';
import {
  changeThread,
  emptyThread,
  hiddenReplies,
  listOf,
  partedBy,
  threadKey,
  withNewest,
  withOlder,
  withReplyPage,
  type CommentThread,
  type Threads,
} from './threads';

export const LONGEST_COMMENT = 2000;

export const noInput: CommentInput = { text: '', replyTo: null };

interface CommentState {
  /** What the viewer has opened, by `threadKey`. */
  threads: Threads;
  /** By `threadKey` as well. A sheet that is closed by mistake, or with the app, loses nothing. */
  inputs: Readonly<Record<string, CommentInput>>;
}

/** Loads never reject. Writes show at once, and resolve when the device keeps them. */
interface CommentActions {
  /** The first page anew. What was opened below it stays, unless the thread is to begin `afresh`. */
  loadComments(targetType: CommentTargetType, targetId: string, options?: { afresh?: boolean }): Promise<void>;
  loadMoreComments(targetType: CommentTargetType, targetId: string): Promise<void>;
  /** Goes on where the loaded replies end; with `reset` they begin anew. */
  loadReplies(parentId: string, reset?: boolean): Promise<void>;
  /** The comment that a reply belongs to; null for a comment, and for what can't be found. */
  findParentId(commentId: string): Promise<string | null>;
  /** Gives the id under which it shows until the server has it. */
  createComment(targetType: CommentTargetType, targetId: string, body: string): Promise<string>;
  /** `parent` must be on the server. Gives the reply's id like `createComment`. */
  createReply(parent: Comment, body: string): Promise<string>;
  /** Does nothing before the comment is on the server. */
  toggleLike(comment: Comment): Promise<void>;
  deleteComment(comment: Comment): Promise<void>;
  /** Brings back what the device has kept of them. */
  loadInputs(): Promise<void>;
  setInput(key: string, change: Partial<CommentInput>): void;
  /** For when the viewer's name has become known. */
  refreshPendingCommentAuthors(): void;
}

/** Of what somebody has begun to say and never sent. */
const MOST_KEPT = 10;

/** Somebody who types on at once, before the device has given what they had written, loses neither. */
const join = (before: CommentInput = noInput, now: CommentInput): CommentInput => ({
  text: [before.text, now.text].filter(Boolean).join('\n').slice(0, LONGEST_COMMENT),
  replyTo: now.replyTo ?? before.replyTo,
});

const saidIn = ({ author, body }: Comment) => ({ username: author.username, body });

export const useCommentStore = createAccountStore<CommentState, CommentActions>(
  { threads: {}, inputs: {} },
  ({ get, set, isCurrent }) => {
    const copy = createEditedCopy<Threads>({}, (threads) => set({ threads }), {
      isCurrent,
      actions: [queueComment, queueReply, queueLike, queueDelete],
    });
    const change = (key: string, update: (thread: CommentThread) => CommentThread) => {
      copy.update((threads) => changeThread(threads, key, update));
      copy.show();
    };
    const ask = async (address: string) => (await client.get<object>(address)).data;

    let readingInputs: Promise<void> | undefined;
    /** What was written here while the device is asked for what it has. Kept at once, it would lie over that. */
    let begun: Set<string> | undefined;
    const keepInput = (key: string) =>
      keptInputs.keep(Object.fromEntries(Object.entries(get().inputs).slice(-MOST_KEPT)), key);
    const readInputs = async () => {
      const since = (begun = new Set());
      const kept = await keptInputs.read();
      begun = undefined;
      const { inputs: now } = get();
      const inputs = { ...kept, ...now };
      for (const key of since) if (now[key]) inputs[key] = join(kept[key], now[key]);
      set({ inputs });
      if (isCurrent()) since.forEach(keepInput);
    };

    const newDraft = (target: Pick<Comment, 'targetType' | 'targetId'>, parentId: string | null, body: string) => ({
      clientId: `local:${secureRandomUuid()}`,
      targetType: target.targetType,
      targetId: target.targetId,
      parentId,
      body,
      desired: true,
      baseline: false,
    });

    const loadRepliesOf = async (key: string, thread: CommentThread, parent: Comment, reset: boolean) => {
      const { id } = parent;
      const next = thread.repliesNextPage[id];
      const isWhole = next === null && hiddenReplies(thread, parent) === 0;
      if (!reset && (isWhole || thread.repliesLoading[id])) return;
      const isFirst = reset || !next;
      const address = isFirst ? `${commentPath(id)}replies/` : next;
      const setLoading = (isLoading: boolean) =>
        change(key, (one) => ({ ...one, repliesLoading: { ...one.repliesLoading, [id]: isLoading } }));
      setLoading(true);
      try {
        await copy.read({ name: address, ask: () => ask(address) }, (threads, page) =>
          changeThread(threads, key, (one) => withReplyPage(one, id, page, isFirst)),
        );
      } catch (error) {
        logFailure('Failed to load replies', error);
      }
      setLoading(false);
    };

    return {
      async loadComments(targetType, targetId, { afresh = false } = {}) {
        const key = threadKey(targetType, targetId);
        const closed = afresh && { replies: {}, repliesNextPage: {} };
        copy.update((threads) => ({
          ...threads,
          [key]: { ...emptyThread, ...threads[key], ...closed, refreshing: true },
        }));
        copy.show();
        let answer: CommentThread['answer'] = 'failed';
        try {
          const { fetched, servedCache, error } = await copy.load(
            { path: COMMENTS_PATH, params: { targetType, targetId } },
            (threads, page) => changeThread(threads, key, (thread) => withNewest(thread, page, afresh)),
          );
          if (fetched) answer = 'fresh';
          else if (servedCache) answer = 'kept';
          if (error) throw error;
        } catch (error) {
          if (isGone(error)) answer = 'gone';
          else logFailure('Failed to load comments', error);
        }
        change(key, (thread) => ({
          ...thread,
          items: answer === 'gone' ? [] : thread.items,
          refreshing: false,
          answer,
        }));
      },

      loadMoreComments(targetType, targetId) {
        const key = threadKey(targetType, targetId);
        return loadNextPage({
          list: () => listOf(get().threads[key] ?? emptyThread),
          show: ({ isLoadingMore, hasFailedMore }) =>
            change(key, (thread) => ({ ...thread, loading: isLoadingMore, hasFailedMore })),
          async load(address) {
            await copy.read({ name: address, ask: () => ask(address) }, (threads, page) =>
              changeThread(threads, key, (thread) => withOlder(thread, address, page)),
            );
            copy.show();
          },
          failure: 'Failed to load more comments',
        });
      },

      async loadReplies(parentId, reset = false) {
        for (const [key, thread] of Object.entries(get().threads)) {
          const parent = thread.items.find(({ id }) => id === parentId);
          if (parent) await loadRepliesOf(key, thread, parent, reset);
        }
      },

      async findParentId(commentId) {
        try {
          return read(await ask(commentPath(commentId))).text('parentId', null);
        } catch {
          return null;
        }
      },

      async createComment(targetType, targetId, body) {
        const draft = newDraft({ targetType, targetId }, null, body);
        await queueComment(draft);
        return draft.clientId;
      },

      async createReply(parent, body) {
        const draft = newDraft(parent, parent.id, body);
        const isKept = queueReply(draft);
        // Those that were there before it stand above it.
        if (parent.replyCount > 0) void get().loadReplies(parent.id);
        await isKept;
        return draft.clientId;
      },

      async toggleLike(comment) {
        if (isPending(comment)) return;
        const { id: commentId, targetType, targetId, likedByMe } = comment;
        await queueLike({ commentId, targetType, targetId, desired: !likedByMe, baseline: likedByMe });
      },

      async deleteComment(comment) {
        // Sent once more, it might appear after all.
        if (isPending(comment) && comment.failure !== null) {
          return void (await discardFailedAction(comment.pendingEntryId));
        }
        const { id, targetType, targetId, parentId, body, replyCount } = comment;
        const draft = isPending(comment) ? { clientId: id, targetType, targetId, parentId, body } : undefined;
        const { goes, newest } = partedBy(get().threads[threadKey(targetType, targetId)] ?? emptyThread, id);
        await queueDelete({
          commentId: id,
          targetType,
          targetId,
          draft,
          since: draft && Date.parse(comment.createdAt),
          count: 1 + replyCount,
          gone: goes.map(saidIn),
          newest: newest && saidIn(newest),
          desired: false,
          baseline: true,
        });
      },

      loadInputs: () => (readingInputs ??= readInputs()),

      setInput(key, change) {
        const { [key]: before = noInput, ...others } = get().inputs;
        const input = { ...before, ...change };
        // The one that was changed last stands last.
        set({ inputs: input.text || input.replyTo ? { ...others, [key]: input } : others });
        if (begun) begun.add(key);
        else keepInput(key);
      },

      refreshPendingCommentAuthors: copy.show,
    };
  },
);
