/*
 * Draws one comment or reply with its actions, and the line that stands for replies still to be
 * loaded. A row changes nothing itself: each press goes to onAct with the action's name and the
 * comment, and the owner decides what follows. What it offers depends on the comment's state: one
 * that was sent can be liked, a pending one shows its age, and one that failed has its reason with
 * a retry and a discard instead.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { countOf, formatCount, formatRelative } from '@/core/format';
import { color, radius, size, space, type } from '@/shell/theme';
import { useEachMinute } from '@/shell/useEachMinute';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { isPending, type Comment } from '../records';

export type CommentAction = 'open author' | 'like' | 'reply' | 'delete' | 'try again';

export interface CommentRowProps {
  comment: Comment;
  /** Stands further in, below the comment that it answers. */
  isReply: boolean;
  /**
   * Swaps the colours of the bubble, while its size stays the same.
   */
  isHighlighted: boolean;
  /** It will be sent when the connection is back. */
  isWaiting: boolean;
  /**
   * One function serves all rows, since it gets the comment along with the action.
   */
  onAct(action: CommentAction, comment: Comment): void;
}

/**
 * Memoised by shallow comparison: a row is drawn again for a new comment object, so a change made
 * inside the old one wouldn't show. An onAct made anew at each render of the list would undo the
 * saving.
 */
export const CommentRow = memo(function CommentRow({
  comment,
  isReply,
  isHighlighted,
  isWaiting,
  onAct,
}: CommentRowProps) {
  const { author, body, likeCount, likedByMe } = comment;
  const age = useEachMinute(() => formatRelative(comment.createdAt));
  const isSent = !isPending(comment);
  // Null has two meanings here, sent or still pending without a failure, so the actions below
  // check isSent as well.
  const failure = isSent ? null : comment.failure;
  // Gives a handler for one action, so act('like') can be passed as onPress without running during
  // the render.
  const act = (action: CommentAction) => () => onAct(action, comment);
  return (
    <View style={[styles.row, isReply && styles.reply]}>
      <Touchable
        role="link"
        aria-label={`Profile of ${author.username}`}
        reach={5}
        onPress={act('open author')}
        style={styles.author}
      >
        <CachedAvatar uri={author.avatarUrl} size={isReply ? 26 : AVATAR} label={author.username} />
      </Touchable>
      <View style={styles.column}>
        <View style={[styles.bubble, isHighlighted && styles.highlighted, isWaiting && styles.waiting]}>
          <AppText type="actionSmall" color="soft" numberOfLines={1}>
            @{author.username}
          </AppText>
          <AppText>{body}</AppText>
        </View>
        {failure !== null && (
          <AppText type="small" color="bad" role="alert" accessibilityLiveRegion="assertive" style={styles.failure}>
            {failure}
          </AppText>
        )}
        <View style={styles.actions}>
          {failure !== null ? (
            <>
              <TextAction label="Try again" color="accent" onPress={act('try again')} />
              <TextAction label="Discard" color="bad" onPress={act('delete')} />
            </>
          ) : (
            <>
              <View style={styles.time}>
                {isWaiting && <Icon name="clock-outline" size={12} color="muted" />}
                <AppText type="caption" color="muted">
                  {age}
                </AppText>
              </View>
              {isSent && <TextAction label="Like" isOn={likedByMe} onPress={act('like')} />}
              {isSent && !isReply && <TextAction label="Reply" onPress={act('reply')} />}
              {likeCount > 0 && (
                <AppText type="caption" color="muted" aria-label={countOf(likeCount, 'like')}>
                  ♥ {formatCount(likeCount)}
                </AppText>
              )}
              {comment.viewerCanDelete && <TextAction label="Delete" color="bad" onPress={act('delete')} />}
            </>
          )}
        </View>
      </View>
    </View>
  );
});

interface TextActionProps {
  label: string;
  color?: Ink;
  /** For what can be switched. */
  isOn?: boolean;
  onPress(): void;
}

/**
 * Defaults are worked out from left to right, so isOn has to come before the colour that depends
 * on it. Switched on gives 'accent', off or absent gives 'soft', and a given colour wins over
 * both. Without isOn, aria-pressed stays undefined, so a plain action isn't announced as a switch.
 */
const TextAction = ({ label, isOn, color: ink = isOn ? 'accent' : 'soft', onPress }: TextActionProps) => (
  <Touchable role="button" aria-pressed={isOn} onPress={onPress} reach={REACH}>
    <AppText type="caption" color={ink} style={styles.action}>
      {label}
    </AppText>
  </Touchable>
);

interface MoreRepliesProps {
  count: number;
  isLoading: boolean;
  onPress(): void;
}

/** Stands for the replies that aren't loaded. */
export const MoreReplies = ({ count, isLoading, onPress }: MoreRepliesProps) => (
  <View style={[styles.row, styles.more]}>
    {isLoading ? (
      <Spinner size={type.caption.lineHeight} />
    ) : (
      <TextAction
        label={count === 1 ? 'View 1 reply' : `View ${formatCount(count)} replies`}
        color="accent"
        onPress={onPress}
      />
    )}
  </View>
);

/**
 * Also the measure for the indents in the styles, so it has to be defined before they are created.
 */
const AVATAR = 34;
/** From a small text to the edge of what a fingertip needs. */
const REACH = (size.touch - type.caption.lineHeight) / 2;

/**
 * A reply is moved in by the avatar and one gap, which puts its own avatar below the bubble of the
 * comment it answers. The line for more replies goes one space further, level with the actions'
 * text. The bubble's border is there from the start, though transparent, so lighting it up doesn't
 * shift the text. The space below a row equals REACH, which leaves room for the touch area of its
 * actions.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m, paddingBottom: REACH },
  reply: { paddingLeft: AVATAR + space.m },
  author: { alignSelf: 'flex-start' },
  more: { paddingLeft: AVATAR + 2 * space.m },
  column: { flex: 1 },
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.card,
    backgroundColor: color.control,
  },
  highlighted: { borderColor: color.accent, backgroundColor: color.accentGround },
  waiting: { opacity: 0.6 },
  failure: { marginTop: space.xs, paddingLeft: space.m },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space.xl,
    rowGap: space.s,
    marginTop: space.xs + 2,
    paddingLeft: space.m,
  },
  time: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  action: { fontWeight: '700' },
});
