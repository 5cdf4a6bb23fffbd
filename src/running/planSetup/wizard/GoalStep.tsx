/*
 * Offers the goals as cards and writes the pressed one to the wizard's answers. For a race it adds
 * the finder and the details below the cards. Both get the same answers and change, so that an
 * event picked in the finder shows in the distance, date and target of the details.
 */
import { StyleSheet, View } from 'react-native';

import { OptionCard, OptionGroup } from '@/shell/form';
import { space } from '@/shell/theme';

import { GOALS } from './choices';
import { RaceDetails } from './RaceDetails';
import { RaceFinder } from './RaceFinder';
import type { StepProps } from './StepProps';

export function GoalStep({ answers, change }: StepProps) {
  return (
    <View>
      <OptionGroup style={styles.goals}>
        {GOALS.map(({ key, ...goal }) => (
          <OptionCard
            key={key}
            {...goal}
            selected={key === answers.goalType}
            onPress={() => change({ goalType: key })}
          />
        ))}
      </OptionGroup>
      {answers.goalType === 'race' && (
        <>
          <RaceFinder answers={answers} change={change} />
          <RaceDetails answers={answers} change={change} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ goals: { marginBottom: space.m } });
