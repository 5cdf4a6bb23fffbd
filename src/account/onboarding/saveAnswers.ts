import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useHomePrefsStore } from '@/home/preferences/store';
import { useNutritionStore } from '@/nutrition/store';

import { type Answers, profileChanges, showsNutrition, tabsFor } from './answers';

/** Rejects when the profile doesn't take the answers. Everything in it may be repeated. */
export async function saveAnswers(answers: Answers): Promise<void> {
  const nutritionTracking = showsNutrition(answers);
  if (nutritionTracking && answers.dietStyle) {
    await useNutritionStore
      .getState()
      .updateGoal({ diet_style: answers.dietStyle })
      .catch(() => {});
  }
  await useProfileStore.getState().updateProfile(profileChanges(answers));
  await useNavPrefsStore.getState().setTabs(tabsFor(answers), { syncServer: false });
  // Nobody waits for it: Home comes much later.
  void useHomePrefsStore
    .getState()
    .applyDefaults({ sports: answers.sports, nutritionTracking, fitnessGoal: answers.goal || undefined });
}
