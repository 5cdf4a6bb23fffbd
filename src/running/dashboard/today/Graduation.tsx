/*
 * Celebrates the end of the walk-run programme with an overlay, and below it keeps a banner that
 * leads to the setup of a training plan. The two are independent: closing the overlay leaves the
 * banner in place. Whether to celebrate is decided by celebrateOnce, and the component's state
 * merely carries its answer to the overlay.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useRouter } from 'expo-router';

import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';
import { celebrateOnce } from '@/shell/celebration/marks';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

/** For who has come to the end of the walk-run programme: celebrated once, offered a plan from then on. */
export function Graduation() {
  const router = useRouter();
  // Starts as false, so the overlay doesn't flash up before celebrateOnce has answered.
  const [isCelebrating, setIsCelebrating] = useState(false);
  // The empty dependency list ties the question to mounting, not to rendering. Asking on later
  // renders could replace the answer while the overlay is still open.
  useEffect(() => {
    void celebrateOnce('beginner-plan-graduated').then(setIsCelebrating);
  }, []);
  return (
    <>
      <CelebrationOverlay
        visible={isCelebrating}
        icon="school"
        title="You're a runner now."
        subtitle="Nine weeks ago: walk breaks. Today: 30 minutes of continuous running. Graduation complete."
        ctaLabel="What's next?"
        onDone={() => setIsCelebrating(false)}
      />
      <Touchable role="button" onPress={() => router.push('/running/setup-wizard')} style={styles.banner}>
        <Icon name="trophy" color="accent" />
        <AppText color="accent" style={styles.text}>
          You did it — 9 weeks to a 30-minute runner! Tap to start a training plan.
        </AppText>
      </Touchable>
    </>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.card,
    backgroundColor: color.accentGround,
  },
  text: { flex: 1 },
});
