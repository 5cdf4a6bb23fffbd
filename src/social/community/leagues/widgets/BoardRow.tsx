/*
 * Draws one line of a board: rank, picture, name with level, and a value with its unit. The league
 * rows and the runner rows both pass through here and differ only in value, unit, ink and note.
 * Whether the athlete is the viewer decides the name, the colours and which kind of lane holds the
 * content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import type { Ink } from '@/shell/widgets/look/ink';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';
import { Touchable } from '@/shell/widgets/Touchable';

export interface BoardRowProps {
  /**
   * The shape is structural, so a whole standing can be passed as it is.
   */
  athlete: { username: string; rank: number; avatarUrl: string; level: number; isMe: boolean };
  value: string | number;
  unit: string;
  /** The colour of the rank and the value, where the place means something. */
  ink?: Ink;
  /** Stands under the name. */
  note?: string;
  /**
   * Gets the username of the row, so one handler can serve a whole list.
   */
  onPress(username: string): void;
}

/** Somebody's place on a board. The viewer's own is the lit lane, and leads nowhere. */
export function BoardRow({ athlete, value, unit, ink, note, onPress }: BoardRowProps) {
  const { username, rank, avatarUrl, level, isMe } = athlete;
  return (
    <Lane isMe={isMe} onPress={() => onPress(username)}>
      <AppText type="figureS" color={ink ?? 'soft'} style={styles.rank}>
        {rank}
      </AppText>
      <CachedAvatar uri={avatarUrl} size={34} label={username} />
      <View style={styles.texts}>
        <View style={styles.name}>
          <AppText type="bodyStrong" color={isMe ? 'accent' : 'text'} numberOfLines={1} style={styles.who}>
            {isMe ? 'You' : username}
          </AppText>
          <LevelChip level={level} onLit={isMe} />
        </View>
        {note && (
          <AppText type="caption" color="muted" numberOfLines={1}>
            {note}
          </AppText>
        )}
      </View>
      <AppText type="figureS" color={ink ?? 'soft'}>
        {value}
        <AppText type="caption" color={ink ?? 'soft'}>{` ${unit}`}</AppText>
      </AppText>
    </Lane>
  );
}

/**
 * The viewer's lane is a plain View and drops `onPress`, so it is neither pressable nor announced
 * as a link. Both lanes share `styles.row`, which keeps them equally high.
 */
function Lane({ isMe, onPress, children }: { isMe: boolean; onPress(): void; children: ReactNode }) {
  if (isMe) return <View style={[styles.row, styles.lit]}>{children}</View>;
  return (
    <Touchable role="link" onPress={onPress} style={styles.row}>
      {children}
    </Touchable>
  );
}

/**
 * Width of the lit lane's left border. The same amount is taken off its left padding, so border
 * and padding together still make `space.l` and the ranks stay in one column.
 */
const STRIPE = 4;

/**
 * `minWidth` on the rank lets names start at the same place for short ranks while a long one can
 * still grow. The name shrinks and is cut to one line, which leaves room for the level chip.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 52, paddingHorizontal: space.l },
  lit: {
    paddingLeft: space.l - STRIPE,
    borderLeftWidth: STRIPE,
    borderLeftColor: color.accent,
    backgroundColor: color.accentGround,
  },
  rank: { minWidth: 28 },
  texts: { flex: 1 },
  name: { flexDirection: 'row', gap: space.s },
  who: { flexShrink: 1 },
});
