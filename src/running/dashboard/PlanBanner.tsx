/*
 * Draws the tappable banner that leads to a plan, and the variant for runners without an active
 * one. `StartPlanBanner` always offers the setup wizard and puts an undo offer above it when a
 * plan was turned off and can still be restored.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';
import { useWork } from '@/shell/useWork';

import { useRunningStore } from '../store';

export interface PlanBannerProps {
  icon: IconName;
  title: string;
  description: string;
  onPress(): void;
}

/** Leads on to a plan, or to a run that waits. */
export const PlanBanner = ({ icon, title, description, onPress }: PlanBannerProps) => (
  <Touchable role="button" onPress={onPress} style={styles.banner}>
    <Icon name={icon} color="accent" />
    <View style={styles.texts}>
      <AppText type="bodyStrong">{title}</AppText>
      <AppText type="small" color="muted">
        {description}
      </AppText>
    </View>
    <Icon name="chevron-right" size={size.iconMedium} color="muted" />
  </Touchable>
);

/** For who has no plan yet, or has turned it off. */
export function StartPlanBanner() {
  const router = useRouter();
  // The strict comparison matters: without a goal the chain gives undefined, so someone who never
  // had a plan isn't offered one back. `canUndo` must hold too; a plan that is off but can't be
  // undone leaves only the wizard.
  const isTurnedOff = useRunningStore((store) => store.goal?.enabled === false && store.canUndo);
  return (
    <>
      {isTurnedOff && <TurnedOffBanner />}
      <PlanBanner
        icon="flag-checkered"
        title="Start a training plan"
        description="Race, general fitness, or learn to run — adapted from your real runs"
        onPress={() => router.push('/running/setup-wizard')}
      />
    </>
  );
}

function TurnedOffBanner() {
  // `isBusy` swaps the title while the undo is running; a failure is reported with the text passed
  // to `run`.
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Only an action is needed here, so it is read once without subscribing to the store.
  const { undoPlanChange } = useRunningStore.getState();
  return (
    <PlanBanner
      icon="undo"
      title={isBusy ? 'Bringing it back…' : 'Bring my plan back'}
      description="You turned it off. It goes on as it was, with the runs since then."
      onPress={() => void run(undoPlanChange, 'Could not bring the plan back.')}
    />
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    ...surface.card,
  },
  texts: { flex: 1, gap: 2 },
});
