/*
 * Lets the runner enter the speed of the belt, either by moving the ruler or by pressing the
 * target of the current segment. Both ways call the store's setSpeed, and the new value comes back
 * through the speedKmh selector to the figure and the ruler. Where the segment has a band, the
 * figure, the ruler and the target change colour together once the speed lies within it.
 */
import { StyleSheet, View } from 'react-native';

import { SpeedRuler } from '@/shell/wheels/SpeedRuler';
import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { bandOf, FASTEST_KMH, isWithin, middleOf, SLOWEST_KMH, type SpeedBand } from '../beltSpeed';
import { useTreadmillRun, useTreadmillRunStore } from '../treadmillRun';

/** The treadmill doesn't tell the phone how fast it is: the runner does. */
export function BeltSpeedCard() {
  const { setSpeed } = useTreadmillRunStore().getState();
  const speedKmh = useTreadmillRun((run) => run.speedKmh);
  // Undefined when stepIndex points at no segment, as with an empty guide. The hill hint then
  // stays away, because the optional chain on the label stops early.
  const segment = useTreadmillRun((run) => run.guide[run.stepIndex]);
  const band = bandOf(segment);
  // Without a band there is nothing to meet, so the speed keeps its neutral colour. The null check
  // also has to come before isWithin, which gets the band.
  const isOnTarget = band !== null && isWithin(band, speedKmh);
  return (
    <View style={styles.card}>
      <AppText type="over" color="muted">
        BELT SPEED — swipe to match the treadmill
      </AppText>
      <View style={styles.speed}>
        <AppText type="figureL" color={isOnTarget ? 'good' : 'text'}>
          {speedKmh.toFixed(1)}
        </AppText>
        <AppText color="muted" style={styles.unit}>
          km/h
        </AppText>
        {band && <Target band={band} isMet={isOnTarget} onPress={() => setSpeed(middleOf(band))} />}
      </View>
      <SpeedRuler
        value={speedKmh}
        min={SLOWEST_KMH}
        max={FASTEST_KMH}
        accent={isOnTarget ? 'good' : 'accent'}
        onChange={setSpeed}
      />
      {segment?.label.toLowerCase().includes('hill') && (
        <AppText color="soft">Hill work indoors: set the incline to 6–8%.</AppText>
      )}
    </View>
  );
}

/**
 * Pressing sets the middle of the band, even if the speed is already within it; just the words
 * "tap to set" go away then.
 */
function Target({ band, isMet, onPress }: { band: SpeedBand; isMet: boolean; onPress(): void }) {
  const [slow, fast] = band.map((kmh) => kmh.toFixed(1));
  // The rounded texts are compared, not the numbers: 10.02 and 10.04 both read 10.0 and give
  // "target 10.0 km/h", while 9.5 and 10.5 give "target 9.5–10.5 km/h".
  const text = `target ${slow === fast ? slow : `${slow}–${fast}`} km/h`;
  return (
    <Touchable role="button" aria-label="Set speed to the target" onPress={onPress} style={styles.target}>
      <AppText type="actionMedium" align="right" color={isMet ? 'good' : 'accent'}>
        {isMet ? text : `${text}  ·  tap to set`}
      </AppText>
    </Touchable>
  );
}

/**
 * The row has a minimum height of its own, so it doesn't fall below the size of a touch target
 * when no band is shown.
 */
const styles = StyleSheet.create({
  card: { gap: space.s, padding: space.l, ...surface.card },
  speed: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  // On the line of the figure.
  unit: { alignSelf: 'flex-end', marginBottom: space.s },
  target: { flex: 1, minHeight: size.touch, justifyContent: 'center' },
});
