/*
 * Draws the tiers from lowest to highest with lines between them: small faint icons, and a
 * coloured pill with icon and name for the viewer's own. The whole row counts as one image whose
 * label names the tier, as the icons alone say nothing to a screen reader.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { groundOf, inkValue } from '@/shell/widgets/look/ink';

import { TIER_META, TIER_ORDER, tierName } from '../tiers';

/** All tiers in a row, the viewer's own one lit. */
export function TierLadder({ tier }: { tier: string }) {
  // The first step yields `false` instead of a line, so five tiers get four lines. A tier that
  // isn't in the order lights no step, yet the label still names it.
  return (
    <View role="img" aria-label={`${tierName(tier)}, of ${TIER_ORDER.map(tierName).join(', ')}`} style={styles.ladder}>
      {TIER_ORDER.flatMap((step, index) => [
        index > 0 && <View key={`to ${step}`} style={styles.line} />,
        <Step key={step} tier={step} isCurrent={step === tier} />,
      ])}
    </View>
  );
}

function Step({ tier, isCurrent }: { tier: (typeof TIER_ORDER)[number]; isCurrent: boolean }) {
  const { name, icon, color: ink } = TIER_META[tier];
  if (!isCurrent) return <Icon name={icon} size={20} color="faint" />;
  // The appended `80` is the alpha of an eight-digit hex colour, about half, so `inkValue` has to
  // give the form `#rrggbb`.
  return (
    <View
      style={[styles.current, { borderColor: `${inkValue(ink)}80`, backgroundColor: groundOf(inkValue(ink) as '#') }]}
    >
      <Icon name={icon} size={26} color={ink} />
      <AppText type="head" color={ink}>
        {name}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  ladder: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: space.s },
  line: { flex: 1, height: 1, backgroundColor: color.line },
  current: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: 44,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
