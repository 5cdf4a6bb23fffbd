/*
 * Offers the buttons for a session: starting it outdoors or on a treadmill, logging it by hand,
 * and swapping it for an easy run. sessionOffers decides which of them appear. Starting and
 * logging only navigate and hand the session over in route parameters, while the swap changes the
 * plan through the store.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import type { RunPlanDay } from '../plan';
import { useRunningStore } from '../store';
import { sessionOffers } from './sessionRules';

/** The ways to do a session, and the way out on a bad day. */
export function SessionActions({ session }: { session: RunPlanDay }) {
  const router = useRouter();
  // Route parameters travel as text, hence the `String` around the distance below.
  const { day, distanceKm, runType } = session;
  // Logging is the solid button only where no start is offered, as for a session missed yesterday;
  // beside the start buttons it steps back to a line.
  const { canStart, canLog, canSwap } = sessionOffers(session);
  return (
    <View style={styles.actions}>
      {canStart && (
        <>
          <Button
            label="Start guided GPS run"
            icon="map-marker-path"
            size="large"
            stretch
            onPress={() => router.push({ pathname: '/running/live', params: { day } })}
          />
          <Button
            label="On a treadmill? Start indoors"
            kind="line"
            size="large"
            stretch
            onPress={() => router.push({ pathname: '/running/treadmill', params: { day } })}
          />
        </>
      )}
      {canLog && (
        <Button
          label="Log manually"
          kind={canStart ? 'line' : 'solid'}
          size="large"
          stretch
          onPress={() =>
            router.push({
              pathname: '/running/log',
              params: { plannedKm: String(distanceKm), plannedType: runType, date: day },
            })
          }
        />
      )}
      {canSwap && <SwapButton session={session} />}
    </View>
  );
}

function SwapButton({ session: { day, swapped } }: { session: RunPlanDay }) {
  const { isBusy, run } = useWork({ alert: 'Error' });
  const label = swapped ? 'Feeling better — restore the original session' : 'Not feeling 100%? Make this an easy run';
  // One call serves both directions and gets only the day; `swapped` picks the label and icon. The
  // button is disabled while this runs, because a second press could ask for the opposite.
  const swap = () => run(() => useRunningStore.getState().toggleNotFeeling100(day), 'Could not change the session.');
  return (
    <Button
      label={isBusy ? 'Updating…' : label}
      icon={swapped ? 'restore' : 'emoticon-neutral-outline'}
      kind="text"
      stretch
      disabled={isBusy}
      onPress={() => void swap()}
    />
  );
}

const styles = StyleSheet.create({ actions: { gap: space.s, marginTop: space.s } });
