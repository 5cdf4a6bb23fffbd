/*
 * Shows the thread of one target and carries out what is done in it. The comment store holds the
 * thread; this component loads it when shown, turns it into rows, and sends each press back to the
 * store, after which the changed thread draws the rows anew. Beside that it keeps the count, which
 * needs telling of each comment sent or deleted, and scrolls to a focused or newly sent comment.
 * Loading, sending and deleting all work on the same thread key, so one mounted sheet belongs to
 * one target.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import type { FlashListRef } from '@shopify/flash-list';
import { router } from 'expo-router';
import { StyleSheet, View, type TextInput } from 'react-native';

import { countOf, formatCount } from '@/core/format';
import { useIsOnline } from '@/core/connectivity';
import { tryActionAgain } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { isPending, type Comment, type CommentTarget } from '../records';
import { rowsOf, type ThreadRow } from '../rows';
import { useCommentStore } from '../store';
import { emptyThread, threadKey } from '../threads';
import { useCommentCount } from '../useCommentCount';
import { useCommentFocus } from '../useCommentFocus';
import { CommentComposer } from './CommentComposer';
import { CommentRow, MoreReplies, type CommentAction } from './CommentRow';
import { NoComments } from './NoComments';

export interface OpenCommentSheetProps extends CommentTarget {
  title?: string;
  /** What the caller knows, replies included. */
  initialCount?: number;
  /** A comment to bring into view, once for each opening. */
  focusCommentId?: string | null;
  onClose(): void;
  /** The server has no longer what the comments are about. */
  onGone?(): void;
  /** Gets the count that the sheet shows, each time it changes. */
  onCountChange?(count: number): void;
}

/** Where a row comes to stand, in heights of the list. */
const FOCUS_PLACE = 0.2;
/**
 * Half the height puts the row in the middle.
 */
const SENT_PLACE = 0.5;

export function OpenCommentSheet({
  targetType,
  targetId,
  title = 'Comments',
  initialCount = 0,
  focusCommentId = null,
  onClose,
  onGone,
  onCountChange,
}: OpenCommentSheetProps) {
  const key = threadKey(targetType, targetId);
  const thread = useCommentStore(({ threads }) => threads[key]) ?? emptyThread;
  const { items, replies, repliesLoading } = thread;
  // Rebuilt only when one of these three parts changes, so the start or end of loading a page
  // doesn't give the list new data.
  const rows = useMemo(() => rowsOf({ items, replies, repliesLoading }), [items, replies, repliesLoading]);
  const { loadComments, loadMoreComments, loadReplies, ...store } = useCommentStore.getState();
  // A ref rather than state, since changing it needs no new render.
  const isOpening = useRef(true);
  // The first call after mounting asks for a fresh load, and later ones, such as a retry, don't.
  // It keeps its identity for as long as the target stays the same, which the effects that depend
  // on it need to avoid loading again at each render.
  const load = useCallback(() => {
    const afresh = isOpening.current;
    isOpening.current = false;
    return loadComments(targetType, targetId, { afresh });
  }, [loadComments, targetType, targetId]);
  useLoadWhenShown(load);
  // Perhaps since there is nothing to comment on any more.
  const isRefused = items.some((comment) => isPending(comment) && comment.failure !== null);
  // Depends on a yes or no, so it loads once when a first comment is refused, and not again for a
  // second one while the first still stands there.
  useEffect(() => {
    if (isRefused) void load();
  }, [isRefused, load]);
  const isGone = thread.answer === 'gone';
  // Calls the latest onGone without making it a dependency, so a caller that passes a new function
  // at each render isn't told again.
  const tellOfEnd = useEffectEvent(() => onGone?.());
  useEffect(() => {
    if (isGone) tellOfEnd();
  }, [isGone]);

  const isOnline = useIsOnline();
  const isSignedIn = useAuthStore(({ isLoggedIn }) => isLoggedIn);
  const { count, addToCount } = useCommentCount(thread, initialCount, onCountChange);
  const field = useRef<TextInput>(null);
  const list = useRef<FlashListRef<ThreadRow>>(null);
  // Does nothing for a row without a layout. The position runs from 0 at the top of the list to 1
  // at the bottom.
  const showRow = (index: number, viewPosition: number) => {
    // The list can't go to a row that a busy phone has yet to lay out, and would no longer hold its place after that.
    if (!list.current?.getLayout(index)) return;
    void list.current.scrollToIndex({ index, viewPosition, animated: !prefersReducedMotion() });
  };
  const highlightId = useCommentFocus(thread, focusCommentId, (index) => showRow(index, FOCUS_PLACE));

  // Closes first, so the sheet doesn't stay open over the sign-in page.
  const signIn = () => {
    onClose();
    router.push(SIGN_IN_PATH);
  };

  // Reads the thread from the store, because the one from the last render may not have the new
  // comment yet. When the server has already answered, the row stands under its published id, so
  // the queued id is translated first. Without a row for it, only the count changes.
  const showSent = (id: string) => {
    addToCount(1);
    const now = useCommentStore.getState().threads[key] ?? emptyThread;
    // The server may have been quicker than the device.
    const shownId = now.published[id] ?? id;
    const index = rowsOf(now).findIndex((row) => row.id === shownId);
    if (index >= 0) showRow(index, SENT_PLACE);
  };

  // A reply being written to this comment loses its addressee first, but keeps its text. The count
  // follows once the deletion has gone through, so a throw leaves it alone. A comment with 2
  // replies takes 3 off, for instance from 40 to 37. In a fully loaded thread, useCommentCount
  // sets the number by what is there anyway.
  const remove = async (comment: Comment) => {
    if (useCommentStore.getState().inputs[key]?.replyTo?.id === comment.id) store.setInput(key, { replyTo: null });
    await store.deleteComment(comment);
    addToCount(-1 - comment.replyCount);
  };

  // Asks only when replies would go too; a comment without any is deleted at once.
  const askToRemove = (comment: Comment) => {
    const { replyCount } = comment;
    if (replyCount === 0) return void remove(comment);
    const answers = replyCount === 1 ? 'The answer to it goes' : `The ${formatCount(replyCount)} answers to it go`;
    appAlert('Delete this comment?', `${answers} with it.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => void remove(comment) },
    ]);
  };

  // Gets every press from the rows. Profiles come before the check for a session, as visitors may
  // open them; everything after it needs one. What is left at the end is 'reply', which sets the
  // addressee and then moves to the field.
  const act = useHandler((action: CommentAction, comment: Comment) => {
    if (action === 'open author') {
      onClose();
      return router.push(`/users/${encodeURIComponent(comment.author.username)}`);
    }
    if (!isSignedIn) return signIn();
    if (action === 'like') return void store.toggleLike(comment);
    if (action === 'delete') return askToRemove(comment);
    // The check also narrows the type, since a pending comment is what has an entry in the queue.
    if (action === 'try again') return void (isPending(comment) && tryActionAgain(comment.pendingEntryId));
    store.setInput(key, { replyTo: comment });
    field.current?.focus();
  });

  // Uses highlightId and isOnline, which aren't part of the rows. The list gets both as extraData,
  // or visible rows would keep their old look when one of them changes.
  const renderRow = ({ item: row }: { item: ThreadRow }) =>
    row.kind === 'more' ? (
      <MoreReplies count={row.hidden} isLoading={row.isLoading} onPress={() => void loadReplies(row.parentId)} />
    ) : (
      <CommentRow
        comment={row.comment}
        isReply={row.kind === 'reply'}
        isHighlighted={row.id === highlightId}
        isWaiting={!isOnline && isPending(row.comment)}
        onAct={act}
      />
    );

  // Kept comments count as known too, so a failed refresh that leaves them in place adds no notice
  // below.
  const isKnown = thread.answer === 'fresh' || thread.answer === 'kept';
  // Serves as the empty list or as the footer, never both: with no rows the footer is null.
  const others = (
    <NoComments thread={thread} expected={initialCount} hasOwn={rows.length > 0} onTryAgain={() => void load()} />
  );

  return (
    <Sheet name={title} hasList closesOutside={false} onClose={onClose}>
      <View style={styles.header}>
        <View style={styles.titles}>
          <AppText type="title" role="heading" numberOfLines={1}>
            {title}
          </AppText>
          <AppText type="small" color="muted">
            {countOf(count, 'comment', formatCount)}
          </AppText>
        </View>
        <IconButton icon="close" label="Close comments" round onPress={onClose} ground="control" />
      </View>
      <View style={styles.list}>
        <GrowingList
          ref={list}
          data={rows}
          extraData={[highlightId, isOnline]}
          keyExtractor={({ id }) => id}
          getItemType={({ kind }) => kind}
          renderItem={renderRow}
          onEndReached={() => void loadMoreComments(targetType, targetId)}
          onEndReachedThreshold={0.5}
          isLoadingMore={thread.loading}
          hasFailedMore={thread.hasFailedMore}
          ListEmptyComponent={others}
          // What was written here a moment ago isn't all that there is.
          ListFooterComponent={isKnown || rows.length === 0 ? null : others}
          contentContainerStyle={styles.rows}
        />
      </View>
      {!isGone && (
        <CommentComposer ref={field} targetType={targetType} targetId={targetId} onSent={showSent} onSignIn={signIn} />
      )}
    </Sheet>
  );
}

/**
 * The list's container takes the height that the header and the composer leave.
 */
const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingBottom: space.m,
  },
  titles: { flex: 1 },
  list: { flex: 1 },
  rows: { paddingTop: space.s, paddingHorizontal: space.l, paddingBottom: space.s },
});
