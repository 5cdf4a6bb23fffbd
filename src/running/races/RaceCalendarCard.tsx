/*
 * Shows the runner's coming races, the results of past ones and the way to add another. Races come
 * from the store, and the rows call its actions directly, so no result has to be handed back up to
 * the card. A tap on a coming race offers to rebuild the plan around it, a long press offers to
 * remove it, and both ask before anything happens. The sheet for adding exists only while it is
 * open, but its catalogue is held by the card.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { countOf, formatDuration, shortDay } from '@/core/format';
import { appAlert } from '@/shell/dialog/appAlert';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { Spinner } from '@/shell/widgets/Spinner';
import { Tag } from '@/shell/widgets/signs/Tag';
import { Touchable } from '@/shell/widgets/Touchable';

import { AddRaceSheet } from './AddRaceSheet';
import type { PastRace, PlanRace } from './records';
import { useRacesStore } from './store';
import { useRaceCatalog } from './useRaceCatalog';

/** The races that the runner is going to, and how the past ones went. */
export function RaceCalendarCard() {
  const router = useRouter();
  const races = useRacesStore((store) => store.races);
  const pastRaces = useRacesStore((store) => store.pastRaces);
  const [isAdding, setIsAdding] = useState(false);
  // Has to stand above the early return, since hooks must run in the same order on every render.
  // It is told whether the sheet is open.
  const catalog = useRaceCatalog(isAdding);
  // Null races hide the whole card, while an empty list shows the hint that leads to the wizard.
  if (!races) return null;

  // A past race without a finish time has nothing to compare and is left out.
  const results = pastRaces.filter(({ actualTimeS }) => actualTimeS);
  return (
    <Card
      title="MY RACES"
      action={<Button label="+ Add race" kind="quiet" size="small" onPress={() => setIsAdding(true)} />}
    >
      {races.length === 0 ? (
        <Touchable role="button" onPress={() => router.push('/running/setup-wizard')}>
          <AppText color="soft">
            No races on your calendar yet. Pick one from the race calendar in the plan wizard and it lands here with a
            countdown and prediction. →
          </AppText>
        </Touchable>
      ) : (
        <View style={styles.rows}>
          {races.map((race) => (
            <RaceRow key={race.id ?? 'goal'} race={race} />
          ))}
        </View>
      )}
      <AppText type="small" color="muted">
        Your A-race drives the plan. Tap another race to train for it instead; long-press removes.
      </AppText>
      {results.length > 0 && (
        <>
          <AppText type="over" color="muted" role="heading" aria-level={3}>
            RACE RESULTS · PREDICTED VS RAN
          </AppText>
          {results.map((race) => (
            <ResultRow key={race.id} {...race} />
          ))}
        </>
      )}
      {isAdding && <AddRaceSheet catalog={catalog} onClose={() => setIsAdding(false)} />}
    </Card>
  );
}

/**
 * Each row has its own busy state, so switching or removing one race puts the spinner on that row
 * alone. The plan's own goal has a null id, which disables the row and hides its call to action.
 */
function RaceRow({ race }: { race: PlanRace }) {
  const { id, name, date, daysToRace, predictedTimeS, isPrimary } = race;
  const makePrimary = useRacesStore((store) => store.makePrimary);
  const removeRace = useRacesStore((store) => store.removeRace);
  const { isBusy, run } = useWork({ alert: 'Error' });

  // Takes the id as a plain string, so the null check happens once, at the press, and not again
  // inside the dialog's buttons.
  const askToRebuild = (raceId: string) =>
    appAlert('Make this your A-race?', `Your training plan will rebuild to peak for ${name} on ${shortDay(date)}.`, [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Rebuild plan',
        // The work starts only with this button; Cancel has no handler and changes nothing.
        onPress: () =>
          void run(
            () => makePrimary(raceId),
            () => 'Could not switch races.',
          ),
      },
    ]);
  const askToRemove = (raceId: string) =>
    appAlert('Remove race', `Take ${name} off your calendar?`, [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Remove',
        style: 'destructive',
        onPress: () => void run(() => removeRace(raceId), 'Could not remove the race.'),
      },
    ]);

  const prediction = predictedTimeS ? ` · predicted ${formatDuration(predictedTimeS)}` : '';
  return (
    <Touchable
      role="button"
      disabled={id === null || isBusy}
      onPress={() => {
        // The A-race already drives the plan, so a tap on it does nothing. A long press can still
        // remove it.
        if (id !== null && !isPrimary) askToRebuild(id);
      }}
      onLongPress={() => {
        if (id !== null) askToRemove(id);
      }}
      style={styles.row}
    >
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {name}
        </AppText>
        <AppText type="small" color="muted">
          {`${shortDay(date)} · ${countOf(daysToRace, 'day')} out${prediction}`}
        </AppText>
      </View>
      {isBusy && <Spinner />}
      {!isBusy && isPrimary && <Tag label="A-RACE" color="accent" />}
      {!isBusy && !isPrimary && id !== null && (
        <AppText type="actionSmall" color="info">
          Make A-race
        </AppText>
      )}
    </Touchable>
  );
}

/**
 * Compares the time that was run with the predicted one. Without a prediction, the row shows the
 * finish time alone.
 */
function ResultRow({ name, date, actualTimeS, predictedTimeS }: PastRace) {
  // The card passes only races with a time, so the zero merely satisfies the type.
  const actual = actualTimeS ?? 0;
  // An equal time counts as faster. With 1500 s predicted, 1450 s run shows a minus and 50 s in
  // the good color, and 1530 s a plus and 30 s in the warning color.
  const isFaster = predictedTimeS !== null && actual <= predictedTimeS;
  const prediction = predictedTimeS ? ` · predicted ${formatDuration(predictedTimeS)}` : '';
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {name}
        </AppText>
        <AppText type="small" color="muted">
          {`${shortDay(date)} · ran ${formatDuration(actual)}${prediction}`}
        </AppText>
      </View>
      {predictedTimeS !== null && (
        <AppText type="figureS" color={isFaster ? 'good' : 'warn'}>
          {`${isFaster ? '-' : '+'}${formatDuration(Math.abs(actual - predictedTimeS))}`}
        </AppText>
      )}
    </View>
  );
}

/**
 * Coming races and results share the row style, so both lists line up.
 */
const styles = StyleSheet.create({
  rows: { gap: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 48 },
  texts: { flex: 1, gap: 2 },
});
