/*
 * Lets the runner browse races by country and add one to the calendar. The catalogue comes from
 * the caller, while the sheet itself only remembers which event still needs a distance. Pressing
 * an event either adds it at once or opens distance chips below it, and a chip goes through the
 * same function again with its distance. The sheet closes after a successful add.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Chip, ChipRow } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { RACE_DIST_LABEL } from '../raceDistances';
import { CountryChips } from './CountryChips';
import { EventRow, EventSkeletons } from './EventRow';
import { offeredDistances, type RaceEvent } from './records';
import { useRacesStore } from './store';
import type { useRaceCatalog } from './useRaceCatalog';

export interface AddRaceSheetProps {
  catalog: ReturnType<typeof useRaceCatalog>;
  onClose(): void;
}

/** Puts a race of the catalogue onto the runner's calendar. */
export function AddRaceSheet({ catalog, onClose }: AddRaceSheetProps) {
  const { countries, country, toggleCountry, events, hasFailed } = catalog;
  const addRace = useRacesStore((store) => store.addRace);
  // The id of one event, so pressing another event with several distances moves the chips there.
  const [awaitingDistance, setAwaitingDistance] = useState<string | null>(null);
  const { isBusy, run } = useWork({ alert: 'Error' });

  // Without a chosen distance, several offered ones lead to the question, a single one is taken as
  // it is, and none sends null. An event with 5000 and 10000 therefore asks, while one with only
  // 21097 is added directly.
  const add = async (event: RaceEvent, distanceM?: number) => {
    const offered = offeredDistances(event);
    if (!distanceM && offered.length > 1) {
      setAwaitingDistance(event.id);
      return;
    }
    // The sheet stays open when the work does not succeed, so the runner can try again.
    if (
      await run(
        () => addRace(event.id, distanceM ?? offered[0] ?? null),
        () => 'Could not add the race.',
      )
    )
      onClose();
  };

  // A failure only shows where it leaves a gap: the events once a country is chosen, the countries
  // before that. Lists that are already there stay in use.
  const isMissing = hasFailed && (country ? !events : countries.length === 0);
  return (
    <Sheet title="Add a race" onClose={onClose}>
      <View style={styles.content}>
        <CountryChips countries={countries} chosen={country} onPress={toggleCountry} />
        {!country && !isMissing && (
          <AppText color="soft">
            Pick a country to browse its races. Adding a race never changes your plan — use "Make A-race" for that.
          </AppText>
        )}
        {country && !events && !hasFailed && <EventSkeletons />}
        {isMissing && <AppText color="soft">The races can't be loaded right now.</AppText>}
        <View aria-busy={isBusy} style={[styles.events, isBusy && styles.busy]}>
          {events?.map((event) => (
            <View key={event.id} style={styles.event}>
              <EventRow event={event} icon="plus-circle-outline" onPress={() => void add(event)} />
              {event.id === awaitingDistance && (
                <>
                  <ChipRow>
                    {event.distancesM
                      .filter((m) => m in RACE_DIST_LABEL)
                      .map((m) => (
                        <Chip key={m} label={RACE_DIST_LABEL[m]!} selected={false} onPress={() => void add(event, m)} />
                      ))}
                  </ChipRow>
                  <AppText type="small" color="muted">
                    Which distance are you running?
                  </AppText>
                </>
              )}
            </View>
          ))}
        </View>
      </View>
    </Sheet>
  );
}

/**
 * While a race is being added, the list takes no touches, which keeps a second press from adding
 * again.
 */
const styles = StyleSheet.create({
  content: { gap: space.l },
  events: { gap: space.s },
  busy: { opacity: 0.6, pointerEvents: 'none' },
  event: { gap: space.s },
});
