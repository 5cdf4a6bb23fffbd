import { useState } from 'react';

import { type PushCategory, usePushPreferenceStore } from '@/messaging/push/preferences';
import { checkNotificationReliability, openNotificationReliabilitySettings } from '@/messaging/push/reliability';
import { appAlert } from '@/shell/dialog/appAlert';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { LinkRow, SettingRows, SwitchRow } from '@/shell/widgets/SettingRow';

import { useLasting } from '../useLasting';

const PUSH_CATEGORY_ROWS: readonly { key: PushCategory; title: string; description: string }[] = [
  {
    key: 'comments',
    title: 'Comments & replies',
    description: 'Replies and comments on your exercises and runs',
  },
  { key: 'likes', title: 'Likes & kudos', description: 'Likes on your exercises, comments and runs' },
  { key: 'follows', title: 'Follow requests', description: 'New follow requests and acceptances' },
  { key: 'coaching', title: 'Coaching', description: 'Coach requests and coaching updates' },
  { key: 'workoutMentions', title: 'Workout mentions', description: 'When someone mentions you in a workout' },
  { key: 'messages', title: 'Messages', description: 'New direct-message alerts' },
  { key: 'newPosts', title: 'New posts', description: 'Optional followed-user post alerts' },
  { key: 'activityComplete', title: 'Activity complete', description: 'Congrats when watch runs and walks sync in' },
];

export function NotificationRows() {
  const preferences = usePushPreferenceStore();
  const [isHeldBack, setIsHeldBack] = useState(false);
  // Changes lie over what a load brings, so only a long one is worth showing.
  const isLoading = useLasting(preferences.loading);
  const isSaving = useLasting(preferences.saving !== null);

  const load = useHandler(async () => {
    // What was known stays.
    preferences.load().catch(() => {});
    const { vendorManager, batteryOptimized } = await checkNotificationReliability();
    setIsHeldBack(vendorManager || batteryOptimized);
  });
  useLoadWhenShown(load);

  const update = (key: PushCategory, isOn: boolean) =>
    void preferences
      .update(key, isOn)
      .catch(() => appAlert('Could not update notifications', 'Your previous preference was restored.'));

  return (
    <SettingRows>
      {[
        ...PUSH_CATEGORY_ROWS.map(({ key, ...row }) => (
          <SwitchRow
            key={key}
            {...row}
            value={preferences[key]}
            disabled={isLoading || (isSaving && preferences.saving === key)}
            onChange={(isOn) => update(key, isOn)}
          />
        )),
        isHeldBack && (
          <LinkRow
            key="reliability"
            title="Notifications arriving late or not at all?"
            description="Your phone limits background apps, which can silence message alerts. Allow Kavel to run in the background."
            onPress={() => void openNotificationReliabilitySettings().catch(() => {})}
          />
        ),
      ]}
    </SettingRows>
  );
}
