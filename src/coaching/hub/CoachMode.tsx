/*
 * Chooses between three faces of one section: the coach's card, the offer to become a coach, and a
 * placeholder while neither is certain. The choice rests on two store values, the profile and
 * whether it is known. Enabling coach mode goes through the store too, so once a profile arrives
 * there the offer gives way to the card without any navigation.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space, surface } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { useCoachingStore } from '../store';
import { CoachCard } from './CoachCard';
import { Section } from './Section';
import { Waiting } from '../widgets/Waiting';

/** Where somebody becomes a coach, and makes themselves known to clients. */
export function CoachMode({ onNotice }: { onNotice(text: string): void }) {
  const profile = useCoachingStore((store) => store.myCoachProfile);
  // Has three states: true once the answer is there, false after a failed load, and anything else
  // while it is still awaited. Hence the strict comparison with false below; a plain negation
  // would show a failure during the first load.
  const isKnown = useCoachingStore((store) => store.known.myCoachProfile);
  const load = useCoachingStore((store) => store.loadMyCoachProfile);
  const content = () => {
    // The profile is asked first, so one already held stays on screen even if a later load fails.
    // Known without a profile means that the viewer coaches nobody.
    if (profile) return <CoachCard profile={profile} onNotice={onNotice} />;
    if (isKnown) return <EnableCard />;
    return <Waiting what="Your coach profile" height={88} hasFailed={isKnown === false} onRetry={() => void load()} />;
  };
  return <Section title="COACH MODE">{content()}</Section>;
}

function EnableCard() {
  const generateCoachingId = useCoachingStore((store) => store.generateCoachingId);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // While this runs the whole card is disabled and shows a spinner, so a second press cannot ask
  // for another profile.
  const handleEnableCoachMode = () => void run(generateCoachingId, 'Could not enable coach mode.');
  return (
    <Touchable
      role="button"
      aria-label="Enable Coach Mode"
      aria-busy={isBusy}
      disabled={isBusy}
      onPress={handleEnableCoachMode}
      style={styles.card}
    >
      {isBusy ? (
        <View style={styles.busy}>
          <Spinner />
        </View>
      ) : (
        <>
          <View style={styles.sign}>
            <Icon name="whistle-outline" color="accent" />
          </View>
          <View style={styles.texts}>
            <AppText type="bodyStrong">Enable Coach Mode</AppText>
            <AppText type="small" color="muted">
              Manage clients, assign training plans, and book appointments
            </AppText>
          </View>
          <Icon name="chevron-right" size={size.iconMedium} color="muted" />
        </>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 88,
    padding: space.l,
    ...surface.card,
  },
  busy: { flex: 1, alignItems: 'center' },
  sign: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.accentGround,
  },
  texts: { flex: 1, gap: 2 },
});
