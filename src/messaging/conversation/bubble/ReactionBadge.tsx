/*
 * Shows the first three emoji of a message's reactions in a small pill, with the total behind
 * them, at the right edge of one's own bubble and at the left of another's.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { MessageReactionCount } from '../../messages/records';

const MOST = 3;

interface ReactionBadgeProps {
  reactions: readonly MessageReactionCount[];
  isOwn: boolean;
}

/** Lies over the lower edge of its bubble. */
export function ReactionBadge({ reactions, isOwn }: ReactionBadgeProps) {
  // Counts the kinds that are cut off below as well: four kinds with 2, 1, 1 and 1 show three
  // emoji and a 5. A total of 1 shows no number.
  const total = reactions.reduce((sum, { count }) => sum + count, 0);
  const emoji = reactions.slice(0, MOST).map((reaction) => reaction.emoji);
  return (
    <View style={[styles.edge, isOwn ? styles.right : styles.left]}>
      <AppText type="caption" numberOfLines={1} style={styles.badge}>
        {emoji.join(' ')}
        {total > 1 && ` ${total}`}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  // Wider than a short message may be.
  edge: { pointerEvents: 'none', position: 'absolute', bottom: -14, flexDirection: 'row', width: 160 },
  left: { left: space.s },
  right: { right: space.s, justifyContent: 'flex-end' },
  badge: {
    paddingVertical: 2,
    paddingHorizontal: space.s,
    borderWidth: 2,
    borderColor: color.ground,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
});
