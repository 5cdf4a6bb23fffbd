/*
 * Lets the runner browse the race catalogue by country and pick an event. The catalogue hook is
 * given the country kept in the answers and supplies countries and events. A pressed event goes
 * through pickEvent, whose result is merged into the answers together with the country.
 */
import { StyleSheet, View } from 'react-native';

import { SectionCard } from '@/shell/form';
import { space } from '@/shell/theme';

import { CountryChips } from '../../races/CountryChips';
import { EventRow, EventSkeletons } from '../../races/EventRow';
import { useRaceCatalog } from '../../races/useRaceCatalog';
import { pickEvent } from './answers';
import { Hint } from './Hint';
import type { StepProps } from './StepProps';

/**
 * Longer lists are cut to their first entries, in the order the hook gives them.
 */
const SHOWN_EVENTS = 8;

/** Real races, which bring their day and distance along. */
export function RaceFinder({ answers, change }: StepProps) {
  // Skeletons show only while there are neither events nor a failure. After a failure without
  // events the list stays empty, and the hint below still points to setting distance and date by
  // hand.
  const { countries, country, toggleCountry, events, hasFailed } = useRaceCatalog(true, answers.pickedCountry);
  return (
    <SectionCard title="FIND YOUR RACE · OPTIONAL">
      {countries.length > 0 && <CountryChips countries={countries} chosen={country} onPress={toggleCountry} />}
      {country !== '' && (
        <View style={styles.events}>
          {!events && !hasFailed && <EventSkeletons />}
          {events?.slice(0, SHOWN_EVENTS).map((event) => {
            // Pressing the picked row again gives up the pick, as pickEvent then returns nothing
            // but a null pickedEventId.
            const isPicked = event.id === answers.pickedEventId;
            return (
              <EventRow
                key={event.id}
                event={event}
                isPicked={isPicked}
                icon={isPicked ? 'check' : undefined}
                onPress={() => change({ ...pickEvent(answers, event), pickedCountry: country })}
              />
            );
          })}
        </View>
      )}
      <Hint>
        {country
          ? 'Race not listed? Just set the distance and date below.'
          : 'Pick a country to browse real races — or set everything manually below.'}
      </Hint>
    </SectionCard>
  );
}

const styles = StyleSheet.create({ events: { gap: space.s, marginTop: space.m } });
