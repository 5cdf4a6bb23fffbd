/*
 * Shows the plan variants as radio cards and, once one is chosen, the chips for its volume
 * progression. The state lives in the plans object handed in: a card calls choose, a chip calls
 * setProgression, and the outcome comes back through the props. Whether skeletons, a retry notice
 * or cards appear follows from isLoading and the number of variants.
 */
import { StyleSheet, View } from 'react-native';

import { SectionCard } from '@/shell/form';
import { choice } from '@/shell/form/choice';
import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { Tag } from '@/shell/widgets/signs/Tag';
import { Touchable } from '@/shell/widgets/Touchable';

import { formatKm } from '../../format';
import { ChoiceChips } from './ChoiceChips';
import { PROGRESSIONS } from './choices';
import { Hint } from './Hint';
import type { PlanVariants } from './usePlanVariants';
import type { PlanVariant } from './variants';
import { VolumeChart } from './VolumeChart';

interface PlansStepProps {
  /**
   * Its chosen variant may be missing; then no card is marked and the progression chips stay away.
   */
  plans: PlanVariants;
  /**
   * Called from the notice that takes the place of the cards when loading has ended without a
   * variant.
   */
  onRetry(): void;
}

/** Who gets no plans to choose from may go on all the same. */
export function PlansStep({ plans, onRetry }: PlansStepProps) {
  // Loading with variants already at hand leaves their cards in place and adds only the status
  // line; skeletons appear just for an empty list. The notice needs an empty list too, but with
  // loading over, so it never stands beside a skeleton or a card.
  const { variants, chosen, progression, isLoading, choose, setProgression } = plans;
  return (
    <View style={styles.plans}>
      {isLoading && (
        <AppText color="soft" role="status" accessibilityLiveRegion="polite">
          Building your options…
        </AppText>
      )}
      {isLoading &&
        variants.length === 0 &&
        [0, 1, 2].map((index) => (
          <SkeletonPulse key={index} index={index}>
            <SkeletonBlock width="100%" height={196} radius={radius.inner} />
          </SkeletonPulse>
        ))}
      {!isLoading && variants.length === 0 && <NotLoaded what="Your options" onRetry={onRetry} />}
      {variants.map((variant) => (
        <VariantCard
          key={variant.key}
          variant={variant}
          isChosen={variant.key === chosen?.key}
          onPress={() => choose(variant)}
        />
      ))}
      {chosen && (
        <SectionCard title="VOLUME PROGRESSION">
          <ChoiceChips choices={PROGRESSIONS} isChosen={(key) => key === progression} onPress={setProgression} />
          <Hint>
            Gentle ≈ +4% volume/week · Balanced ≈ +8% · Ambitious ≈ +10%, always capped at 1.25× what you actually ran.
          </Hint>
        </SectionCard>
      )}
    </View>
  );
}

interface VariantCardProps {
  variant: PlanVariant;
  isChosen: boolean;
  onPress(): void;
}

/**
 * The selected look comes last in the style array, so it wins wherever it sets the same property
 * as the card styles before it. The choice is also told by aria-checked, not by color alone.
 */
const VariantCard = ({ variant, isChosen, onPress }: VariantCardProps) => (
  <Touchable
    role="radio"
    aria-checked={isChosen}
    aria-label={variant.label}
    onPress={onPress}
    style={[choice.card, styles.card, isChosen && choice.selected]}
  >
    <View style={styles.head}>
      <AppText type="head" color={isChosen ? 'accent' : 'text'} style={styles.label}>
        {variant.label}
      </AppText>
      {variant.recommended && <Tag label="RECOMMENDED" color="accent" />}
    </View>
    <AppText type="small" color="soft">
      {variant.blurb}
    </AppText>
    <VolumeChart weeklyKm={variant.weeklyKm} />
    <AppText type="small" color="soft">
      {`${variant.runsPerWeek} runs/week · peaks at ${formatKm(variant.peakKm)} · longest run ${formatKm(variant.peakLongKm)}`}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  plans: { gap: space.m },
  card: { gap: space.m, padding: space.l },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  label: { flex: 1 },
});
