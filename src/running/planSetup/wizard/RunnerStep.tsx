/*
 * Asks for a self-rating, the last hard effort and injuries, and writes them to the wizard's
 * answers through change. Any of them can be taken back by a second press: the rating falls back
 * to an empty string, the effort to null in both its fields, and an injury list loses the part.
 * One injury in either list is enough to bring up the warning.
 */
import { StyleSheet, View } from 'react-native';

import { FieldLabel, SectionCard } from '@/shell/form';
import { space } from '@/shell/theme';

import { DEFAULT_TARGET_S, RACE_DISTANCES } from '../../raceDistances';
import { TimeWheel } from '../TimeWheel';
import { toggled } from './answers';
import { ChoiceChips } from './ChoiceChips';
import { ABILITIES, BODY_PARTS } from './choices';
import { Hint } from './Hint';
import type { StepProps } from './StepProps';

/**
 * Only distances below 50000 m are offered as an effort, while RaceDetails offers the whole table.
 */
const efforts = RACE_DISTANCES.filter(({ m }) => m < 50000).map(({ m, label }) => ({ key: m as number, label }));
/**
 * The part is key and label at once. ChoiceChips capitalizes only the label, so the stored value
 * keeps its spelling.
 */
const parts = BODY_PARTS.map((part) => ({ key: part, label: part }));

export function RunnerStep({ answers, change }: StepProps) {
  // An effortTimeS of 0 is not null, so the wheel stays on the page when wound down to zero;
  // seedOf in answers.ts then gives null and no seed is sent.
  const { ability, effortDistanceM, effortTimeS, currentInjuries, pastInjuries } = answers;
  // Distance and time are set and cleared together, since the wheel and seedOf need both. A new
  // distance starts from its own default time: going from 5000 to 10000 drops the time dialled for
  // 5000.
  const chooseEffort = (m: number) =>
    change(
      m === effortDistanceM
        ? { effortDistanceM: null, effortTimeS: null }
        : { effortDistanceM: m, effortTimeS: DEFAULT_TARGET_S[m] },
    );
  return (
    <View>
      <SectionCard title="HOW WOULD YOU RATE YOURSELF?">
        <ChoiceChips
          choices={ABILITIES}
          isChosen={(key) => key === ability}
          onPress={(key) => change({ ability: key === ability ? '' : key })}
        />
      </SectionCard>
      <SectionCard
        title="RUN RECENTLY? YOUR LAST HARD EFFORT"
        hint="This calibrates your training paces better than any label. Skip if unsure."
      >
        <ChoiceChips choices={efforts} isChosen={(m) => m === effortDistanceM} onPress={chooseEffort} />
        {effortDistanceM !== null && effortTimeS !== null && (
          <View style={styles.wheel}>
            <TimeWheel valueS={effortTimeS} maxHours={5} onChange={(time) => change({ effortTimeS: time })} />
          </View>
        )}
      </SectionCard>
      <SectionCard title="ANY CURRENT INJURIES?">
        <ChoiceChips
          name="Current injuries"
          choices={parts}
          isChosen={(part) => currentInjuries.includes(part)}
          onPress={(part) => change({ currentInjuries: toggled(currentInjuries, part) })}
        />
        <FieldLabel>INJURIES IN THE PAST YEAR?</FieldLabel>
        <ChoiceChips
          name="Injuries in the past year"
          choices={parts}
          isChosen={(part) => pastInjuries.includes(part)}
          onPress={(part) => change({ pastInjuries: toggled(pastInjuries, part) })}
        />
        {currentInjuries.length + pastInjuries.length > 0 && (
          <Hint color="warn">
            Your plan will build volume more carefully. If something hurts while running, see a physio before pushing
            on.
          </Hint>
        )}
      </SectionCard>
    </View>
  );
}

const styles = StyleSheet.create({ wheel: { marginTop: space.l } });
