/*
 * Shows a card with confetti behind it for something achieved, with a haptic signal when it
 * appears. The outer component mounts the inner one just while `visible` is true, so each showing
 * is a fresh mount: that is what sets off the signal again. The button and the card's own closing
 * both end in `onDone`, and the owner then has to take the overlay away.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { hapticSuccess } from '../haptics';
import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import { CenterCard } from '../widgets/layers/CenterCard';
import type { IconName } from '../widgets/Icon';
import { IconRing } from '../widgets/signs/IconRing';
import { Pill } from '../widgets/signs/Pill';
import { Confetti } from './Confetti';

export interface CelebrationRow {
  label: string;
  icon?: IconName;
  /**
   * Left out, the row is its label alone, and `sub` isn't shown either. 0 is shown.
   */
  value?: string | number;
  /** After the value, such as what it was before. */
  sub?: string;
}

export interface CelebrationOverlayProps {
  visible: boolean;
  /** The overlay doesn't hide itself: end `visible` here. */
  onDone(): void;
  icon?: IconName;
  title: string;
  subtitle?: string;
  rows?: readonly CelebrationRow[];
  ctaLabel?: string;
}

/** Celebrates a moment over everything else. */
export function CelebrationOverlay({ visible, ...celebration }: CelebrationOverlayProps) {
  // Keep this a mount and not a mere change of style, since the signal hangs on it.
  return visible ? <Celebration {...celebration} /> : null;
}

function Celebration({
  onDone,
  icon = 'trophy',
  title,
  subtitle,
  rows = [],
  ctaLabel = 'Nice!',
}: Omit<CelebrationOverlayProps, 'visible'>) {
  // The empty list ties the signal to the mount, so new props don't repeat it. The function is
  // handed over as it is, so React would take anything it returned for a cleanup.
  useEffect(hapticSuccess, []);
  // `closesOutside` isn't set here, as it is for the calendar: a stray tap beside the card doesn't
  // end the moment.
  return (
    <CenterCard label={title} scrim="celebrationScrim" behind={<Confetti />} onClose={onDone}>
      <View style={styles.head}>
        <IconRing icon={icon} />
        <AppText type="title" role="heading" align="center" style={styles.title}>
          {title}
        </AppText>
        {!!subtitle && (
          <AppText color="soft" align="center">
            {subtitle}
          </AppText>
        )}
      </View>
      {rows.length > 0 && (
        <View style={styles.rows}>
          {rows.map((row, index) => (
            <Row key={index} {...row} />
          ))}
        </View>
      )}
      <Button label={ctaLabel} size="large" stretch onPress={onDone} />
    </CenterCard>
  );
}

/** Where a row is too narrow, a figure goes to the next line as a whole. */
const unbroken = (text: string | number) => String(text).replaceAll(' ', '\u00a0');

/**
 * The two plain spaces before `sub` are where the text may break. "23:41" and "was 24:10" each
 * hold together, since the spaces inside them are made non-breaking.
 */
function Row({ label, icon = 'medal-outline', value, sub }: CelebrationRow) {
  return (
    <View style={styles.row}>
      <Pill label={label} icon={icon} />
      {value !== undefined && (
        <AppText type="figureS" align="right" style={styles.value}>
          {unbroken(value)}
          {!!sub && (
            <AppText type="small" color="muted">
              {`  ${unbroken(sub)}`}
            </AppText>
          )}
        </AppText>
      )}
    </View>
  );
}

/**
 * `flexShrink` lets a long value wrap beside its label where it would otherwise run out of the
 * row.
 */
const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 6, paddingTop: space.s, paddingHorizontal: space.s, marginBottom: space.xl },
  title: { marginTop: space.m },
  rows: { gap: space.s, marginBottom: space.xl },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.m,
    minHeight: 32,
  },
  value: { flexShrink: 1 },
});
