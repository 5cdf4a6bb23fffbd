/*
 * Shows the name of the exercise's owner over the film as a link to that person's page. Its place
 * follows the shared player state: it rides on the panel while the controls are visible and sinks
 * towards the screen's edge when they are hidden.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useCurrentExercise } from '../currentExercise';
import { usePlayer } from '../state';
import { useIsShortScreen } from './useIsShortScreen';

/** Whose exercise it is, above the panel. */
export function OwnerBadge() {
  const insets = useInsets();
  const isShort = useIsShortScreen();
  const panelHeight = usePlayer((player) => player.panelHeight);
  const areControlsVisible = usePlayer((player) => player.areControlsVisible);
  const { entry, ownerUsername, isOwner } = useCurrentExercise();
  // Nobody needs a link to themselves, and a draft isn't an exercise yet. The hooks above have to
  // run before this return.
  if (!ownerUsername || isOwner || entry?.isDraft) return null;
  // `panelHeight` is 0 until the panel has reported it, so until then the badge sits just
  // `space.s` above the bottom.
  const bottom = areControlsVisible ? panelHeight + space.s : insets.bottom + space.xl;
  return (
    <View style={[styles.place, isShort && styles.besideRail, { bottom }]}>
      <Touchable
        role="link"
        onPress={() => router.push({ pathname: '/users/[username]', params: { username: ownerUsername } })}
        style={styles.badge}
      >
        <AppText type="small">{`@${ownerUsername}`}</AppText>
      </Touchable>
    </View>
  );
}

/**
 * On a short screen `besideRail` overrides `right`: one touch size for the rail's buttons, with a
 * `space.m` on either side of them.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', right: space.m, pointerEvents: 'box-none' },
  besideRail: { right: size.touch + 2 * space.m },
  badge: {
    minHeight: size.touch,
    justifyContent: 'center',
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
});
