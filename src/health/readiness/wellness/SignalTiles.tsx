/*
 * Shows one tile for each component of the score, with its icon, its own rounded score and a line
 * on where that comes from. The component whose key equals `limiter` is marked by a word and a
 * border. `faces` gives the look by key and `tileDetail` the words.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { inkValue } from '@/shell/widgets/look/ink';

import { Card } from '@/shell/widgets/Card';
import { scoreColor } from '../bands';
import type { ReadinessComponent, ReadinessScore, Signal } from '../records';
import { tileDetail } from './texts';

/**
 * Typed as a record over `Signal`, so a new signal doesn't compile until it has an icon and a
 * label here.
 */
const faces: Record<Signal, { icon: IconName; label: string }> = {
  hrv: { icon: 'heart-pulse', label: 'HRV' },
  rhr: { icon: 'heart-outline', label: 'RESTING HR' },
  sleep: { icon: 'sleep', label: 'SLEEP' },
  load: { icon: 'chart-areaspline', label: 'TRAINING LOAD' },
};

/** What the score is made of, two signals a row. */
export function SignalTiles({ components, limiter }: ReadinessScore) {
  if (components.length === 0) return null;
  return (
    <Card title="WHAT'S DRIVING IT">
      <View style={styles.tiles}>
        {components.map((component) => (
          <Tile key={component.key} component={component} isLimiter={component.key === limiter} />
        ))}
      </View>
    </Card>
  );
}

/**
 * The colour follows this component's own score, not the band of the whole day, so tiles can
 * differ in colour. The two digits added to the border's colour are its alpha, 0x88 of 0xff or
 * about 53%, which needs a six-digit hex value from `inkValue`.
 */
function Tile({ component, isLimiter }: { component: ReadinessComponent; isLimiter: boolean }) {
  const { icon, label } = faces[component.key];
  const ink = scoreColor(component.score);
  // Empty when the measurement is unknown; the tile then shows its score without a caption.
  const detail = tileDetail(component);
  return (
    <View style={[styles.tile, isLimiter && { borderColor: `${inkValue(ink)}88` }]}>
      <View style={styles.head}>
        <Icon name={icon} size={size.iconSmall} color="muted" />
        <AppText type="over" color="soft" numberOfLines={1} style={styles.label}>
          {label}
        </AppText>
      </View>
      <View style={styles.score}>
        <AppText type="figureM" color={ink}>
          {Math.round(component.score)}
        </AppText>
        {isLimiter && (
          <AppText type="over" color={ink}>
            LIMITER
          </AppText>
        )}
      </View>
      {!!detail && (
        <AppText type="caption" color="soft">
          {detail}
        </AppText>
      )}
    </View>
  );
}

/**
 * Two tiles at a basis of 40% leave room for the gap, a third would come to 120% and wraps. Every
 * tile has a border, transparent by default, so that marking the limiter changes no sizes.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  // A last odd one takes the whole row.
  tile: {
    flexGrow: 1,
    flexBasis: '40%',
    gap: space.xs,
    paddingVertical: space.m,
    // The longest label just fits on a narrow phone.
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  label: { flexShrink: 1 },
  score: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
});
