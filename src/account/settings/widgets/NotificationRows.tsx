/*
 * Lists a switch for each kind of push message and, where the phone holds background apps back, a
 * link to the settings that help. The switches read and write the preference store, while the
 * finding about the phone is kept here. Both are read again through one handler whenever
 * useLoadWhenShown calls it. Short loads and saves are kept from flickering through useLasting.
 */
import { useState } from 'react';

import type { PushCategory } from '@/core/contract/notifications';
import { usePushPreferenceStore } from '@/messaging/push/preferences';
import { checkNotificationReliability, openNotificationReliabilitySettings } from '@/messaging/push/reliability';
import { appAlert } from '@/shell/dialog/appAlert';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { LinkRow, SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';

import { useLasting } from '../useLasting';

/**
 * The Record type demands a text for every category, so a new one does not compile until it is
 * described here. The order of the entries is the order of the switches on the screen.
 */
const ROWS: Record<PushCategory, { title: string; description: string }> = {
  comments: { title: 'Comments & replies', description: 'Replies and comments on your exercises and runs' },
  likes: { title: 'Likes & kudos', description: 'Likes on your exercises, comments and runs' },
  follows: { title: 'Follow requests', description: 'New follow requests and acceptances' },
  coaching: { title: 'Coaching', description: 'Coach requests and coaching updates' },
  workoutMentions: { title: 'Workout mentions', description: 'When someone mentions you in a workout' },
  messages: { title: 'Messages', description: 'New direct-message alerts' },
  newPosts: { title: 'New posts', description: 'Optional followed-user post alerts' },
  activityComplete: { title: 'Activity complete', description: 'Congrats when watch runs and walks sync in' },
};
/**
 * Object.keys gives plain strings, so the cast brings the category type back. It holds as long as
 * ROWS has no other keys.
 */
const CATEGORIES = Object.keys(ROWS) as PushCategory[];

export function NotificationRows() {
  const preferences = usePushPreferenceStore();
  // Starts as false, so the link stays away until the check has found a reason for it.
  const [isHeldBack, setIsHeldBack] = useState(false);
  // Changes lie over what a load brings, so only a long one is worth showing.
  const isLoading = useLasting(preferences.loading);
  // The store names the category being saved, or null for none. Only that category's switch is
  // locked, and only when the save lasts; the others stay usable.
  const isSaving = useLasting(preferences.saving !== null);

  // The preferences are not awaited, so a slow or failed load doesn't keep the check of the phone
  // from running.
  const load = useHandler(async () => {
    // What was known stays.
    preferences.load().catch(() => {});
    const { vendorManager, batteryOptimized } = await checkNotificationReliability();
    // Either reason is enough for the link. It is set on each load, so the link also goes away
    // when a later check finds neither.
    setIsHeldBack(vendorManager || batteryOptimized);
  });
  useLoadWhenShown(load);

  // The switch takes its value from the store and nothing is kept here, so after a failure there
  // is only the message to show.
  const update = (key: PushCategory, isOn: boolean) =>
    void preferences
      .update(key, isOn)
      .catch(() => appAlert('Could not update notifications', 'Your previous preference was restored.'));

  return (
    <SettingRows>
      {[
        ...CATEGORIES.map((key) => (
          <SwitchRow
            key={key}
            {...ROWS[key]}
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
