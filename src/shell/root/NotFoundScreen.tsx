/*
 * Tells somebody that the address they opened leads nowhere and offers a single way on, a button
 * that opens the home section through `openSection`.
 */
import { StyleSheet, View } from 'react-native';

import { openSection } from '../navigation';
import { color, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import { Icon } from '../widgets/Icon';
import { useInsets } from '../widgets/look/useInsets';

export function NotFoundScreen() {
  // The insets become padding of the screen itself, so its ground colour still reaches the edges
  // while the content stays clear of them.
  const insets = useInsets();
  return (
    <View style={[styles.screen, { paddingTop: insets.top, paddingBottom: insets.bottom + space.xl }]}>
      <Icon name="map-marker-question-outline" size={56} color="outline" />
      <AppText type="head" align="center">
        This screen doesn't exist
      </AppText>
      <AppText color="soft" align="center">
        The link you followed may be old, or the content has moved.
      </AppText>
      <View style={styles.action}>
        <Button label="Back to home" icon="home" onPress={() => openSection('/(tabs)/home')} />
      </View>
    </View>
  );
}

/**
 * Holds what is the same on every device; the paddings at top and bottom depend on the insets and
 * are added at each draw.
 */
const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.m,
    paddingHorizontal: space.xl,
    backgroundColor: color.ground,
  },
  action: { marginTop: space.l },
});
