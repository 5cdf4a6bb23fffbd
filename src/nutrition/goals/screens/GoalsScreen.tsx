/*
 * Puts the sections of the goals screen together and starts their loads. The draft of the macro
 * fields lives here rather than in ManualSection, because the calculation and the diet style must
 * be able to drop what was typed there. The sections save through the store, and the new goal
 * comes back from it into the fields.
 */
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import { FormScroller, useForm } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { goBack } from '../../goBack';
import { useNutritionStore } from '../../store';
import { useFirstLoad } from '../../useFirstLoad';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { whileTracking } from '../../widgets/whileTracking';
import type { ReplaceTargets } from '../ReplaceTargets';
import { macroTexts } from '../targets';
import { useSharing } from '../useSharing';
import { CalculateSection } from '../widgets/CalculateSection';
import { LimitsSection } from '../widgets/LimitsSection';
import { ManualSection } from '../widgets/ManualSection';
import { SharingSection } from '../widgets/SharingSection';
import { StyleSection } from '../widgets/StyleSection';

/** What somebody wants to eat in a day. */
export const GoalsScreen = whileTracking(function Goals() {
  const bottomSpace = useBottomSpace();
  const goal = useNutritionStore((store) => store.goal);
  const isKnown = useNutritionStore((store) => store.known.goal);
  const fetchGoal = useNutritionStore((store) => store.fetchGoal);
  const loadMe = useProfileStore((store) => store.loadMe);
  const { sharing, load: loadSharing, change: changeSharing } = useSharing();
  // Only the promise of `fetchGoal` is handed back, so the first load waits for the goal alone.
  // Profile and sharing load beside it and don't hold up the screen.
  const { isOver, retry } = useFirstLoad(
    useCallback(() => {
      void loadMe();
      // A failed load leaves `sharing` null, which merely leaves its section out, so there is
      // nothing to report.
      void loadSharing().catch(() => {});
      return fetchGoal();
    }, [fetchGoal, loadMe, loadSharing]),
  );

  // Typed text lies over these texts, and fields nobody has touched follow the goal in the store.
  const draft = useForm('macroGoals', macroTexts(goal));
  // The draft is let go only after the work has succeeded. If it rejects, the typed text stays and
  // the error goes on to the section that called, which shows it.
  const replaceTargets: ReplaceTargets = async (work) => {
    await work();
    draft.letGo(draft.form);
  };

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Macro Goals" onBack={() => goBack()} />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {isKnown || isOver ? (
          <>
            <CalculateSection replaceTargets={replaceTargets} />
            <StyleSection replaceTargets={replaceTargets} />
            <ManualSection draft={draft} />
            <LimitsSection />
            {sharing?.has_coach && <SharingSection share={sharing.share} onChange={changeSharing} />}
          </>
        ) : (
          <Unknown what="Your goals" heights={[64, 120, 120, 52, 200]} hasFailed={false} onRetry={retry} />
        )}
      </FormScroller>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: 40, paddingTop: space.s, paddingHorizontal: space.l },
});
