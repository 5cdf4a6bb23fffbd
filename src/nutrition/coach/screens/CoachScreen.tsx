/*
 * Loads the coaching figures and the weekly review together, then shows one of three things: a
 * waiting or failed state, an invitation to set a goal, or the status with its review and links.
 * The store holds both answers, and `known` tells an answer that never came from one that says
 * there is no coach. A check-in goes through `run`, which keeps the status card busy and reports a
 * failure, and the review is fetched again afterwards.
 */
import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { LinkRow, SettingRows } from '@/shell/widgets/rows/SettingRow';

import { goBack } from '../../goBack';
import { useNutritionStore } from '../../store';
import { useFirstLoad } from '../../useFirstLoad';
import { Card } from '@/shell/widgets/Card';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { whileTracking } from '../../widgets/whileTracking';
import { ReviewCards } from '../widgets/ReviewCards';
import { SetGoalBanner } from '../widgets/SetGoalBanner';
import { StatusCard } from '../widgets/StatusCard';

/** How somebody does by the calorie coach. */
export const CoachScreen = whileTracking(function Coach() {
  const router = useRouter();
  const bottomSpace = useBottomSpace();
  const { coaching, review, known } = useNutritionStore();
  const { fetchCoaching, fetchReview, checkIn } = useNutritionStore.getState();
  // `allSettled` waits for both requests and doesn't reject when one fails, so a failed review
  // can't cut the coaching request short. `useCallback` keeps the loader the same function from
  // render to render.
  const { isOver, retry } = useFirstLoad(
    useCallback(() => Promise.allSettled([fetchCoaching(), fetchReview()]), [fetchCoaching, fetchReview]),
  );
  const { isBusy, run } = useWork({ alert: 'Error' });
  const openSetup = () => router.push('/nutrition/coach-setup');

  // The review is fetched after the check-in so that it can reflect it. Its failure is swallowed:
  // the check-in has succeeded by then, and an error here would be reported as a failed check-in.
  const handleCheckIn = async () => {
    await checkIn();
    await fetchReview().catch(() => {});
  };

  const content = () => {
    // Both at once, so that nothing moves when the second one comes.
    if (!known.coaching || (!known.review && !isOver)) {
      // Once loading is over, only unknown coaching still leads here, so `hasFailed` never blames
      // the review. A review that failed alone just leaves its cards out below.
      return <Unknown what="Your coach's figures" heights={[216, 104, 144]} hasFailed={isOver} onRetry={retry} />;
    }
    if (!coaching?.coaching_enabled) return <SetGoalBanner onPress={openSetup} />;
    return (
      <>
        <StatusCard
          coaching={coaching}
          isCheckingIn={isBusy}
          onWeighIn={() => router.push({ pathname: '/coaching/progress', params: { segment: 'body' } })}
          onCheckIn={() => void run(handleCheckIn, () => 'Check-in failed. Try again.')}
        />
        {review && <ReviewCards review={review} targetCalories={coaching.goal.calories} />}
        <Card hasRows>
          <SettingRows>
            <LinkRow title="Intake history" onPress={() => router.push('/nutrition/history')} />
            <LinkRow title="Edit goal, diet style & weekly rhythm" onPress={openSetup} />
          </SettingRows>
        </Card>
      </>
    );
  };

  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Nutrition coach"
        onBack={() => goBack()}
        actions={<Button size="small" kind="tonal" label="Edit" onPress={openSetup} />}
      />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>{content()}</ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
});
