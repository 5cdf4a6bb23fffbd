/*
 * Asks whether nutrition should be tracked and, after a yes, which diet style suits. The first
 * answer decides what stands below the cards: a reassuring note after a no, the diet styles after
 * a yes, nothing while it is null.
 */
import { StyleSheet } from 'react-native';

import { OptionCard, OptionGroup, SectionCard } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { StepProps } from './StepProps';
import { YesNoCards } from './YesNoCards';

/**
 * The value is what saveAnswers passes on as diet_style, while label and desc are just for
 * reading. The two needn't match in words: low_fat is shown as "High carb".
 */
const DIET_STYLES = [
  { value: 'balanced', label: 'Balanced', desc: 'Even mix of carbs and fat' },
  { value: 'low_fat', label: 'High carb', desc: 'Fuel for endurance training' },
  { value: 'low_carb', label: 'Low carb', desc: 'Carbs kept to ~25% of calories' },
  { value: 'keto', label: 'Keto', desc: 'Very low carb, high fat' },
  { value: 'high_protein', label: 'High protein', desc: 'Protein first, balanced rest' },
] as const;

/**
 * Changing from yes to no hides the diet styles but leaves a chosen one in the answers;
 * saveAnswers passes over it as long as tracksNutrition is false. Pressing the selected style
 * again empties it.
 */
export const NutritionStep = ({ answers: { tracksNutrition, dietStyle }, change }: StepProps) => (
  <SectionCard title="Nutrition & calorie tracking" hint="Your choice — change it anytime in Settings">
    <YesNoCards
      value={tracksNutrition}
      onChange={(value) => change({ tracksNutrition: value })}
      yes={{ label: 'Yes, include nutrition', desc: 'Meal logging, calories and macro goals' }}
      no={{ label: 'No thanks', desc: 'Train without any calorie counting' }}
    />
    {tracksNutrition === false && (
      <AppText type="small" color="soft" style={styles.note}>
        No problem — the app will hide everything calorie-related. Any body metrics you share are only used to shape
        your training plan, never shown as calories.
      </AppText>
    )}
    {tracksNutrition && (
      <>
        <AppText type="bodyStrong" role="heading" aria-level={3} style={styles.heading}>
          {'How do you like to eat?  (optional)'}
        </AppText>
        <OptionGroup>
          {DIET_STYLES.map(({ value, ...style }) => (
            <OptionCard
              key={value}
              {...style}
              selected={value === dietStyle}
              onPress={() => change({ dietStyle: value === dietStyle ? '' : value })}
            />
          ))}
        </OptionGroup>
      </>
    )}
  </SectionCard>
);

const styles = StyleSheet.create({
  note: { marginTop: space.l },
  heading: { marginTop: space.xl, marginBottom: space.m },
});
