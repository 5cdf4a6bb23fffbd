/*
 * Draws the top row of a card: avatar, name with level, the time line and, for runs only, the tags
 * for indoor and kind. Wording and accent are derived from the post by the helpers in texts. The
 * time line is the exception that changes while the post stays the same.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { useEachMinute } from '@/shell/useEachMinute';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { inkValue } from '@/shell/widgets/look/ink';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';
import { Tag } from '@/shell/widgets/signs/Tag';

import type { ActivityPostCard } from '../records';
import { accentOf, displayName, layoutOf, runTag, whenOf } from './texts';

/** Who posted it and when, and what kind of run it is. */
export function PostHeader({ post, avatarSize = 38 }: { post: ActivityPostCard; avatarSize?: number }) {
  // The avatar's ground is this colour with two hex digits of alpha appended: 24 is 36 of 255,
  // about 14 per cent. That works only while inkValue gives a six-digit hex colour.
  const accent = accentOf(post);
  const name = displayName(post);
  // The card isn't redrawn for an unchanged post, so without this hook it would still say "posted
  // just now" hours later.
  const when = useEachMinute(() => whenOf(post));
  return (
    <View style={styles.row}>
      <CachedAvatar
        uri={post.avatarUrl}
        size={avatarSize}
        label={name}
        style={[styles.avatar, { backgroundColor: `${inkValue(accent)}24` }]}
      />
      <View style={styles.texts}>
        <View style={styles.name}>
          <AppText type="bodyStrong" numberOfLines={1} style={styles.who}>
            {name}
          </AppText>
          <LevelChip level={post.level} />
        </View>
        <AppText type="caption" color="muted" numberOfLines={1}>
          {when}
        </AppText>
      </View>
      {layoutOf(post) === 'run' && (
        <>
          {post.environment === 'treadmill' && <Tag label="INDOOR" />}
          <Tag label={runTag(post.runType)} color={accent} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  avatar: { marginRight: space.xs, borderWidth: 0 },
  texts: { flex: 1 },
  name: { flexDirection: 'row', gap: space.s },
  who: { flexShrink: 1, fontWeight: '700' },
});
