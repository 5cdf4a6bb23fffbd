/*
 * Draws the button in the middle of the tab bar: a round Create, or a Log In pill. `TabBar` picks
 * one of the two by whether somebody is signed in, and both hand the press back to it.
 */
import { Pressable, StyleSheet, View } from 'react-native';

import { color, radius, shadow, size, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Icon } from '../widgets/Icon';
import { useTapGuard } from '../widgets/press/useTapGuard';

/**
 * The press goes through the tap guard first, since the sheet that opens puts choices where the
 * finger still is.
 */
export function CreateButton({ onPress }: { onPress(): void }) {
  const press = useTapGuard(onPress);
  return (
    <Pressable role="button" aria-label="Create" onPress={press} style={styles.slot}>
      {({ pressed }) => (
        <View style={[styles.disc, pressed && styles.pressed]}>
          <Icon name="plus" size={26} color="onAccent" />
        </View>
      )}
    </Pressable>
  );
}

/** Stands in the Create button's place while nobody is signed in. */
export function LogInButton({ onPress }: { onPress(): void }) {
  // The pill has a fixed height of 28, so its text stays on one line and doesn't grow with the
  // system's font size.
  return (
    <Pressable role="button" aria-label="Log In" onPress={onPress} style={styles.logInSlot}>
      {({ pressed }) => (
        <View style={[styles.pill, pressed && styles.pressed]}>
          <AppText type="caption" color="onAccent" numberOfLines={1} maxFontSizeMultiplier={1} style={styles.logIn}>
            Log In
          </AppText>
        </View>
      )}
    </Pressable>
  );
}

/**
 * With `flex: 1`, Create takes as much of the bar as one tab: beside lists of two and two, a
 * fifth. The Log In slot has no flex and is as wide as its pill.
 */
const styles = StyleSheet.create({
  // Never narrower than its disc, which would lie over its neighbours on a small phone.
  slot: {
    flex: 1,
    minWidth: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
  disc: {
    width: size.touch,
    height: size.touch,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.accent,
    boxShadow: shadow.lit,
  },
  pressed: { backgroundColor: color.accentPressed },
  logInSlot: { justifyContent: 'center', borderRadius: radius.pill },
  pill: {
    height: 28,
    justifyContent: 'center',
    paddingHorizontal: space.s,
    borderRadius: radius.pill,
    backgroundColor: color.accent,
  },
  logIn: { fontWeight: '700' },
});
