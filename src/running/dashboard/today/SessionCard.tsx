/*
 * Shows the run planned for one day and leads on to the screens for it: a GPS run, a treadmill
 * run, a manual log or the details of the session. Everything shown comes in through `session`;
 * the card holds no state and answers a press by pushing a route. `completed` changes heading and
 * background and takes away the structure and the ways to begin, while `actual` decides by itself
 * about the line with the figures of the run. The GPS, treadmill and session routes receive the
 * day, but the log receives the planned distance and type instead.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Touchable } from '@/shell/widgets/Touchable';

import { formatKm, formatPace, RUN_TYPE_LABEL } from '../../format';
import type { RunPlanDay } from '../../plan';
import { RunTypeDot } from '../../widgets/RunTypeDot';
import { sessionAim } from './todayTexts';

/** What today is about, and the ways to begin. */
export function SessionCard({ session }: { session: RunPlanDay }) {
  const router = useRouter();
  // `completed` and `actual` are read apart, so a finished day without figures still shows as
  // done, just without its "You ran" line. With 9.4 km at 330 seconds that line reads "You ran 9.4
  // km @ 5:30/km".
  const { day, runType, distanceKm, completed, structure, actual } = session;
  // Shared by the card and its last line, so that finger, keys and screen reader reach the same
  // session.
  const open = () => router.push({ pathname: '/running/session', params: { day } });
  return (
    // The whole card is for the finger; keys and screen readers have its last line.
    <Touchable accessible={false} tabIndex={-1} onPress={open} style={[styles.card, completed && styles.done]}>
      <AppText type="over" color={completed ? 'accent' : 'soft'} role="heading" aria-level={2}>
        {completed ? 'TODAY — DONE ✓' : "TODAY'S WORKOUT"}
      </AppText>
      <View style={styles.title}>
        <RunTypeDot type={runType} />
        <AppText type="figureL">{RUN_TYPE_LABEL[runType]}</AppText>
      </View>
      <AppText type="figureS">{sessionAim(session)}</AppText>
      {structure && !completed && (
        <AppText type="small" color="soft" style={styles.structure}>
          {structure}
        </AppText>
      )}
      {actual && (
        <AppText type="bodyStrong" color="good" style={styles.structure}>
          You ran {formatKm(actual.distanceKm)} @ {formatPace(actual.paceSPerKm)}
        </AppText>
      )}
      {!completed && (
        <View style={styles.actions}>
          <Button
            label="▶ Start GPS run"
            size="large"
            stretch
            onPress={() => router.push({ pathname: '/running/live', params: { day } })}
          />
          <View style={styles.others}>
            <View style={styles.other}>
              <Button
                label="Treadmill"
                name="Start this session on a treadmill"
                kind="quiet"
                stretch
                onPress={() => router.push({ pathname: '/running/treadmill', params: { day } })}
              />
            </View>
            <View style={styles.other}>
              <Button
                label="Log manually"
                kind="quiet"
                stretch
                onPress={() =>
                  router.push({
                    pathname: '/running/log',
                    params: { plannedKm: String(distanceKm), plannedType: runType },
                  })
                }
              />
            </View>
          </View>
        </View>
      )}
      <Touchable role="button" onPress={open} style={styles.more}>
        <AppText type="small" color="muted" align="center">
          Tap for the full session →
        </AppText>
      </Touchable>
    </Touchable>
  );
}

/**
 * In `card` the surface is spread last, so a key it shares with the paddings would win. `done` has
 * to follow `card` in the style list, or its background would not replace an earlier one.
 */
const styles = StyleSheet.create({
  card: { padding: space.l, paddingBottom: space.xs, ...surface.raised },
  done: { backgroundColor: color.card },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.m, marginTop: space.m, marginBottom: space.xs },
  structure: { marginTop: space.xs },
  actions: { gap: space.s, marginTop: space.l },
  others: { flexDirection: 'row', gap: space.s },
  other: { flex: 1 },
  more: { minHeight: size.touch, justifyContent: 'center', marginTop: space.xs, borderRadius: radius.inner },
});
