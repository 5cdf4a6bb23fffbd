/*
 * Lays out the app's settings as cards, most of whose rows read and save their own setting.
 * Showing the screen starts the loading of five stores, and the rows redraw as those fill. A route
 * may name a section: the cards that report their layout let `useScrollToSection` find it and
 * scroll there. The data export is the one action carried out here, behind a question and with its
 * outcome told in a second dialog.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { useRouter } from 'expo-router';

import { useCoachingStore } from '@/coaching/store';
import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useSettingsStore } from '@/core/settings/store';
import { useHealthStore } from '@/health/sync/store';
import { useStravaStore } from '@/running/strava/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { LinkRow, SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';

import { SettingsCard } from '../../widgets/SettingsCard';
import { requestDataExport } from '../exportData';
import { useScrollToSection } from '../useScrollToSection';
import { BarEditor } from '../widgets/BarEditor';
import { CoachingRows } from '../widgets/CoachingRows';
import { HealthSyncRow } from '../widgets/HealthSyncRow';
import { NotificationRows } from '../widgets/NotificationRows';
import { ProfileSwitch } from '../widgets/ProfileSwitch';
import { StravaRow } from '../widgets/StravaRow';

/** None of these rejects. */
function loadSettings(): void {
  // All five start side by side and none waits for another, so a slow one holds up only what
  // depends on it. `getState()` is used because this runs outside of rendering, where hooks can't
  // be called.
  void useSettingsStore.getState().load();
  void useCoachingStore.getState().loadMyCoachProfile();
  void useNavPrefsStore.getState().load();
  void useHealthStore.getState().load();
  void useStravaStore.getState().load();
}

export function AppSettingsScreen() {
  const router = useRouter();
  const bottomSpace = useBottomSpace(48);
  // The two belong together: `scroller` has to sit on the ScrollView whose cards report their tops
  // through `onSectionLayout`. Only "health" and "nutrition" do so below; a route naming another
  // section leaves the screen at its place. A new card becomes reachable by passing it
  // `onSectionLayout` with its name.
  const { scroller, onSectionLayout } = useScrollToSection();
  const { swipeTabsEnabled, setSwipeTabsEnabled } = useSettingsStore();
  // Needed here only to choose the description under the nutrition switch.
  const nutritionTracking = useProfileStore((profile) => profile.nutritionTracking);
  // If this turns true after the first draw, the added row pushes the cards below it down.
  // Nutrition then reports a new top, and the scroll to it starts its pause again with the right
  // position.
  const hasStrava = useStravaStore((store) => store.configured);
  // `loadSettings` stands outside the component, so the hook gets the same function on each
  // render.
  useLoadWhenShown(loadSettings);

  // Runs for the header's back button. Leaving for a screen further on, such as the device guide,
  // doesn't pass here, so one comes back to the place one left.
  const close = () => {
    // The screen stays behind the others, and opens at its top the next time.
    scroller.current?.scrollTo({ y: 0, animated: false });
    // Goes after the scroll, which is not animated because nobody is to see it on the way out.
    goUp('/(tabs)/profile');
  };
  return (
    <>
      <ScreenHeader title="App Settings" onBack={close} />
      <ScrollView ref={scroller} contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <SettingsCard title="Display">
          <SwitchRow
            title="Swipe navigation"
            description="Swipe left and right to switch sections on Strength, Running and Progress, and to flip days in Nutrition"
            value={swipeTabsEnabled}
            onChange={(isOn) => void setSwipeTabsEnabled(isOn)}
          />
        </SettingsCard>

        <SettingsCard title="Navigation Bar">
          <BarEditor />
        </SettingsCard>

        <SettingsCard title="Health & Devices" onLayout={onSectionLayout('health')}>
          <SettingRows>
            <HealthSyncRow />
            {hasStrava && <StravaRow />}
            <ProfileSwitch
              name="readinessModulation"
              title="Readiness adjusts my training"
              description="When on, your daily readiness can hold back volume or lighten lifting suggestions on strained days. Off = readiness is informational only."
            />
            <LinkRow
              title="Device & sync guide"
              description="Connect your watch — Apple, Samsung, Xiaomi, Huawei and more"
              onPress={() => router.push('/(tabs)/profile/device-sync')}
            />
          </SettingRows>
        </SettingsCard>

        <SettingsCard title="Notifications">
          <NotificationRows />
        </SettingsCard>

        <SettingsCard title="Storage">
          <LinkRow
            title="Storage & Cache"
            description="Manage downloads, cached data and app version info"
            onPress={() => router.push('/(tabs)/settings/cache')}
          />
        </SettingsCard>

        <SettingsCard title="Nutrition" onLayout={onSectionLayout('nutrition')}>
          <ProfileSwitch
            name="nutritionTracking"
            title="Nutrition & calorie tracking"
            description={
              nutritionTracking
                ? 'Meal logging, calories and macro goals are shown'
                : 'Hidden — the app shows no calorie counting anywhere'
            }
          />
        </SettingsCard>

        <SettingsCard title="Coaching">
          <CoachingRows />
        </SettingsCard>

        <SettingsCard title="Data">
          <LinkRow
            title="Export Fitness Data"
            description="Get a copy of your workouts, exercises and nutrition sent to your email"
            onPress={handleExportData}
          />
        </SettingsCard>
      </ScrollView>
    </>
  );
}

/**
 * Asks first: the request leaves only from the Export button, and Cancel has no handler, so it
 * merely closes the question.
 */
function handleExportData(): void {
  // Catches its own failure and so doesn't reject, which is why the button may call it with
  // `void`.
  const send = async () => {
    try {
      // Awaited, so success is told only after the server has accepted the request. The mail
      // itself comes later, and the app doesn't learn whether it arrived.
      await requestDataExport();
      appAlert('Export Requested', "Check your email — we'll send your data within a few minutes.");
    } catch {
      // The reason is dropped: being offline and being refused by the server read the same here.
      appAlert('Error', 'Failed to request export. Please try again later.');
    }
  };
  appAlert(
    'Export Fitness Data',
    'This will send a copy of your fitness data (workouts, exercises, nutrition logs) to your registered email address.',
    [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Export', onPress: () => void send() },
    ],
  );
}

/**
 * Stands below the component but is read only while drawing, when the whole module has run. The
 * bottom padding is missing here because it comes from a hook and is added in the component.
 */
const styles = StyleSheet.create({
  content: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l, backgroundColor: color.ground },
});
