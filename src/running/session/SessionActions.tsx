import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import type { RunPlanDay } from '../plan';
import { useRunningStore } from '../store';
import { sessionOffers } from './sessionRules';

/** The ways to do a session, and the way out on a bad day. */
export function SessionActions({ session }: { session: RunPlanDay }) {
  const router = useRouter();
  const { day, distanceKm, runType } = session;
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
  const [isSwapping, setIsSwapping] = useState(false);
  const label = swapped ? 'Feeling better — restore the original session' : 'Not feeling 100%? Make this an easy run';
  const swap = async () => {
    setIsSwapping(true);
    try {
      await useRunningStore.getState().toggleNotFeeling100(day);
    } catch (error) {
      logFailure('A session could not be swapped', error);
    }
    setIsSwapping(false);
  };
  return (
    <Button
      label={isSwapping ? 'Updating…' : label}
      icon={swapped ? 'restore' : 'emoticon-neutral-outline'}
      kind="text"
      stretch
      disabled={isSwapping}
      onPress={() => void swap()}
    />
  );
}

const styles = StyleSheet.create({ actions: { gap: space.s, marginTop: space.s } });
