/*
 * Draws the lower part of a card: the record chip, the row with shoe, kudos and comment button,
 * and the newest comment. The exported pieces stand apart because the card places them separately,
 * and the chip and the comment vanish when they have nothing to tell. Names and counts are read
 * from the post, and presses go out through the callbacks. The one state kept here is whether the
 * sheet of likers is open.
 */
import { StyleSheet, View } from 'react-native';

import { formatKm } from '@/running/format';
import { useRunningStore } from '@/running/store';
import { lateComponent } from '@/shell/lateComponent';
import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue } from '@/shell/widgets/look/ink';
import { Pill } from '@/shell/widgets/signs/Pill';
import { Touchable } from '@/shell/widgets/Touchable';

import type { ActivityPostCard } from '../records';
import { KudosBolt } from './motion/KudosBolt';
import { accentOf, facepileText, prText } from './texts';
import { usePostState } from './usePostState';

export function PrChip({ post }: { post: ActivityPostCard }) {
  // The selector returns the finished text and not the whole summary, so a change in the store
  // redraws the chip only when its wording changes.
  const text = useRunningStore(({ summary }) => prText(post, summary));
  if (!text) return null;
  return (
    <View style={styles.chip}>
      <Pill icon="trophy-outline" color="warn" label={`PR · ${text}`} />
    </View>
  );
}

export interface PostFooterProps {
  post: ActivityPostCard;
  onLike(): void;
  onComments(): void;
  /** Goes up with every kudos that a double tap gives. */
  burstSignal?: number;
}

/** The shoe, who gave kudos, and what one can say to it. */
export function PostFooter({ post, onLike, onComments, burstSignal }: PostFooterProps) {
  // The count is drawn from 1 upwards. At 0 both the number and its part of the spoken label are
  // left out, so the button is then just called Comments.
  const { shoe, commentCount } = post;
  return (
    <View style={styles.row}>
      <View style={styles.about}>
        {shoe && (
          <View style={styles.shoe}>
            <Icon name="shoe-sneaker" size={14} color="muted" />
            <AppText type="small" color="muted" numberOfLines={1} style={styles.text}>
              {`${shoe.name} · ${formatKm(shoe.kmLogged)}`}
            </AppText>
          </View>
        )}
        <Likers post={post} />
      </View>
      <KudosBolt liked={post.likedByMe} count={post.likeCount} burstSignal={burstSignal} onPress={onLike} />
      <Touchable
        role="button"
        aria-label={commentCount > 0 ? `Comments, ${commentCount}` : 'Comments'}
        onPress={onComments}
        reach={space.s}
        style={styles.button}
      >
        <Icon name="comment-outline" size={21} color="muted" />
        {commentCount > 0 && <AppText color="soft">{commentCount}</AppText>}
      </Touchable>
    </View>
  );
}

/**
 * Limits the faces, not the names: with five likers on the post, slice(0, 2) still gives two
 * avatars, and the text beside them comes from facepileText.
 */
const PILE = 2;
/**
 * The import stands inside a function, so evaluating this module does not by itself load the
 * sheet. Likers mounts it only while it is open.
 */
const LikersSheet = lateComponent(async () => (await import('../widgets/LikersSheet')).LikersSheet);

function Likers({ post }: { post: ActivityPostCard }) {
  // Bound to the post's id, so a row that is handed another post doesn't keep the former one's
  // sheet open. The hook has to stay above the early return, as React needs the same hooks in the
  // same order at each drawing.
  const [isOpen, setIsOpen] = usePostState(post.id, false);
  const text = facepileText(post);
  if (!text) return null;
  const ring = { borderColor: inkValue(accentOf(post)) };
  return (
    <>
      <Touchable
        role="button"
        aria-label={`Kudos from ${text}`}
        onPress={() => setIsOpen(true)}
        reach={space.s}
        style={styles.likers}
      >
        {post.likers.slice(0, PILE).map(({ username, firstName, avatarUrl }, index) => (
          <CachedAvatar
            key={username}
            uri={avatarUrl}
            size={18}
            label={firstName || username}
            style={[styles.face, ring, index > 0 && styles.second]}
          />
        ))}
        <AppText type="small" color="soft" numberOfLines={1} style={[styles.text, styles.names]}>
          {text}
        </AppText>
      </Touchable>
      {isOpen && <LikersSheet visible postId={post.id} onClose={() => setIsOpen(false)} />}
    </>
  );
}

/** The newest comment; a tap opens them all. */
export function LatestComment({ post, onPress }: { post: ActivityPostCard; onPress(): void }) {
  // The line that offers all comments needs a count of at least 2, because with a single comment
  // the one shown here is already the whole list.
  const { latestComment, commentCount } = post;
  if (!latestComment) return null;
  return (
    <Touchable role="button" onPress={onPress} style={styles.comment}>
      <AppText type="small" color="soft" numberOfLines={1}>
        <AppText type="small" style={styles.author}>{`@${latestComment.username}`}</AppText>
        {`\u00a0 ${latestComment.body}`}
      </AppText>
      {commentCount > 1 && <AppText type="small" color="muted">{`View all ${commentCount} comments`}</AppText>}
    </Touchable>
  );
}

/**
 * Both the shoe's text and the names may shrink, so long ones are cut to one line instead of
 * pushing the kudos and comment buttons aside. The second face starts 5 before the first one ends,
 * which makes the pile overlap.
 */
const styles = StyleSheet.create({
  chip: { flexDirection: 'row', marginTop: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  about: { flex: 1 },
  shoe: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  text: { flexShrink: 1 },
  likers: { flexDirection: 'row', alignItems: 'center', minHeight: 28 },
  face: { borderWidth: 1.5 },
  second: { marginLeft: -5 },
  names: { marginLeft: space.s },
  button: { flexDirection: 'row', alignItems: 'center', gap: 6, minWidth: size.iconLarge, minHeight: size.touch },
  comment: { paddingVertical: space.xs },
  author: { fontWeight: '700', color: color.text },
});
