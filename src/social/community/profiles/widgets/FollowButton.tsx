/*
 * Draws the pill that shows how the viewer stands to somebody and passes a press on to its parent.
 * It keeps no state: the follow state picks the label and the look, and the username goes into the
 * button's name to tell the rows of a list apart.
 */
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { PillButton, pillLooks } from '@/shell/widgets/buttons/PillButton';
import type { FollowState } from '@/social/follow';

export interface FollowButtonProps {
  followState: FollowState;
  /** Whom it is about: a list has one for each row. */
  username: string;
  busy?: boolean;
  onPress(): void;
}

/**
 * A state without an entry reads 'Follow'. Only 'none' gets the solid look.
 */
const labels: Partial<Record<FollowState, string>> = { following: 'Following', requested: 'Requested' };
const muted = { ground: 'control', ink: 'soft', line: 'outline' } as const;

/** As wide in every state, so that nothing moves. */
export function FollowButton({ followState, username, busy, onPress }: FollowButtonProps) {
  const label = labels[followState] ?? 'Follow';
  return (
    <View style={styles.place}>
      <PillButton
        label={label}
        name={`${label} @${username}`}
        look={followState === 'none' ? pillLooks.solid : muted}
        height={size.buttonSmall}
        type="actionSmall"
        side={space.s}
        stretch
        busy={busy}
        onPress={onPress}
      />
    </View>
  );
}

const styles = StyleSheet.create({ place: { minWidth: 104 } });
