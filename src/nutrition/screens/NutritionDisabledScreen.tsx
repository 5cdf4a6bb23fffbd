/*
 * Explains that nutrition tracking is off and offers two ways on: to the settings where it can be
 * turned on, or back. It changes no setting itself and doesn't check whether tracking is really
 * off, so whoever shows it has to decide that.
 */
import { StyleSheet, View } from 'react-native';

import { goBack, openSection } from '@/shell/navigation';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { IconRing } from '@/shell/widgets/signs/IconRing';
import { useInsets } from '@/shell/widgets/look/useInsets';

/**
 * Needs nothing from a render, so it stands outside the component.
 */
const leave = () => goBack('/(tabs)/home');

/** Stands in for every nutrition screen of somebody who doesn't count calories. */
export function NutritionDisabledScreen() {
  // The screen has no header to keep its content off the edges, so the insets are added as
  // padding. The extra space at the bottom lifts the centred content a little above the middle.
  const insets = useInsets();
  return (
    <View style={[styles.screen, { paddingTop: insets.top, paddingBottom: insets.bottom + space.xxl }]}>
      <IconRing icon="food-apple-outline" size={34} />
      <AppText type="head" role="heading" align="center" style={styles.title}>
        Nutrition tracking is off
      </AppText>
      <AppText color="soft" align="center" style={styles.text}>
        You chose to use Kavel without calorie counting, so meal logging and nutrition screens are hidden. If you'd like
        them back, you can turn tracking on anytime — it's always your choice.
      </AppText>
      <View style={styles.actions}>
        <Button
          label="Open Settings → Nutrition"
          icon="cog-outline"
          onPress={() => openSection('/(tabs)/profile/appsettings', { section: 'nutrition' })}
        />
        <Button label="Go back" kind="text" onPress={leave} />
      </View>
    </View>
  );
}

/**
 * The background also fills the area behind the insets, as those are padding inside this view. On
 * a wide screen the text still wraps at 320.
 */
const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xl,
    backgroundColor: color.ground,
  },
  title: { marginTop: 20 },
  text: { maxWidth: 320, marginTop: 6 },
  actions: { alignItems: 'center', gap: space.s, marginTop: space.xl },
});
