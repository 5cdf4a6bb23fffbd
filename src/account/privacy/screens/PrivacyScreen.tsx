/*
 * Lets a member switch the account between private and public, share achievements, answer follow
 * requests and remove followers. The switches show the profile store's values, while the two lists
 * come from the privacy store. Loading fills both stores whenever the screen asks for it. Each
 * change goes through run, which marks its task as running, so that just the switch or row
 * concerned looks busy, and turns a failure into a toast.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { getIsOnline } from '@/core/connectivity';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { goBack } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, size, space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';
import { Toast } from '@/shell/widgets/layers/Toast';
import { Unknown } from '@/shell/widgets/waiting/Unknown';

import { SettingsCard } from '../../widgets/SettingsCard';
import type { PendingFollowRequest, PrivacyPerson } from '../records';
import { usePrivacyStore } from '../store';
import { PeopleCard, PersonRow } from '../widgets/PeopleCard';

/** What waits for the server: a switch, or the row of a request or a follower. */
type Task = 'privacy' | 'achievements' | `request ${number}` | `follower ${number}`;

export function PrivacyScreen() {
  const bottomSpace = useBottomSpace(48);
  const profile = useProfileStore();
  // The lists are null until they are known, which differs from empty: PeopleCard gets the null as
  // its rows.
  const { requests, followers, ...privacy } = usePrivacyStore();
  const [isLoading, setIsLoading] = useState(true);
  // A list and not a single task, since several rows or switches can wait for the server at the
  // same time.
  const [running, setRunning] = useState<readonly Task[]>([]);
  const [message, setMessage] = useState('');

  // With a username at hand the profile and the lists load side by side; without one the lists
  // have to wait for the profile.
  const load = useHandler(async () => {
    setIsLoading(true);
    const profileLoad = profile.loadMe();
    // The followers are asked for by one's own name.
    if (!profile.username) await profileLoad;
    try {
      await privacy.load();
    } catch (error) {
      // The toast is only for a failed refresh while online with both lists already on screen.
      // Offline, the failure is just logged.
      logFailure('Failed to load privacy settings', error);
      // Lists that are missing say so themselves.
      if (getIsOnline() && requests && followers) setMessage('Could not load privacy settings.');
    }
    // Reached after a failed privacy.load as well, since the catch doesn't throw again. If the
    // username is still null by then, Unknown shows as failed.
    setIsLoading(false);
  });
  useLoadWhenShown(load);

  // Never rejects because of work, which is why callers may drop the promise with void. Both
  // updates build on the latest list, so tasks that overlap don't undo each other: when "request
  // 7" ends, "privacy" stays in the list.
  const run = async (task: Task, work: () => Promise<void>, failure: string) => {
    setRunning((tasks) => [...tasks, task]);
    try {
      await work();
    } catch {
      setMessage(failure);
    }
    setRunning((tasks) => tasks.filter((other) => other !== task));
  };

  const savePrivacy = (isPrivate: boolean) =>
    void run('privacy', () => privacy.setPrivate(isPrivate), 'Privacy setting was not changed.');
  // Asks first only when the account turns public while requests are waiting, as these would be
  // accepted by that. The profile's count also speaks up when the list is null: with no list and a
  // count of 2 the dialog still comes.
  const togglePrivacy = (isPrivate: boolean) => {
    const isAwaited = Boolean(requests?.length) || profile.followRequestsCount > 0;
    if (isPrivate || !isAwaited) return savePrivacy(isPrivate);
    // Cancelling needs no undoing: the switch shows profile.isPrivate, which nothing has touched
    // yet.
    appAlert(
      'Make account public?',
      'Your pending follow requests will be accepted automatically and everyone will be able to see your posts.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Make public', onPress: () => savePrivacy(false) },
      ],
    );
  };
  // Goes through the profile store, unlike the account switch, so it is saved as an ordinary
  // profile change.
  const toggleAchievements = (shareAchievements: boolean) =>
    void run(
      'achievements',
      () => profile.updateProfile({ shareAchievements }),
      'Achievement sharing was not changed.',
    );
  // Accept and Delete share one task name per request, so either of them makes the whole row busy.
  const decideRequest = (request: PendingFollowRequest, accept: boolean) =>
    void run(
      `request ${request.id}`,
      () => privacy.decideRequest(request, accept),
      'Could not update that follow request.',
    );
  // Pressing Remove in the row only opens the dialog; the row isn't busy until the removal is
  // confirmed.
  const removeFollower = (follower: PrivacyPerson) =>
    appAlert(
      `Remove @${follower.username}?`,
      'They will not be notified. If your account is private, they will need to request access again.',
      [
        { text: 'Cancel', style: 'cancel' },
        {
          text: 'Remove',
          style: 'destructive',
          // The name has to match the one that the row looks for in running, or it wouldn't show
          // as busy.
          onPress: () =>
            void run(
              `follower ${follower.id}`,
              () => privacy.removeFollower(follower),
              'Could not remove that follower.',
            ),
        },
      ],
    );

  // Both cards share these, so a retry on either of them loads everything again.
  const list = { isLoading, onRetry: load };
  // Its defaults would say that everybody may see everything.
  const isKnown = profile.username !== null;
  // The number of requests is counted from the list and left out when there are none, whereas the
  // number of followers comes from the profile and can show before the list is there.
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Privacy" onBack={() => goBack('/(tabs)/profile')} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {!isKnown && <Unknown what="Your settings" heights={[170, 40, 80, 80]} hasFailed={!isLoading} onRetry={load} />}
        {isKnown && (
          <>
            <SettingsCard>
              <SettingRows>
                <SwitchRow
                  title="Private account"
                  description="Only approved followers can see your workouts, exercises, runs and posts."
                  value={profile.isPrivate}
                  busy={running.includes('privacy')}
                  onChange={togglePrivacy}
                />
                <SwitchRow
                  title="Share achievements"
                  description="Post level-ups and league promotions to your feed automatically. You can always delete any single post."
                  value={profile.shareAchievements}
                  busy={running.includes('achievements')}
                  onChange={toggleAchievements}
                />
              </SettingRows>
            </SettingsCard>
            <Summary isPrivate={profile.isPrivate} />

            <PeopleCard
              {...list}
              title={requests?.length ? `Follow requests (${requests.length})` : 'Follow requests'}
              none="No pending requests"
              rows={
                requests &&
                requests.map((request) => (
                  <PersonRow
                    key={request.id}
                    person={request.requester}
                    isBusy={running.includes(`request ${request.id}`)}
                  >
                    <Button size="small" kind="quiet" label="Delete" onPress={() => decideRequest(request, false)} />
                    <Button size="small" kind="tonal" label="Accept" onPress={() => decideRequest(request, true)} />
                  </PersonRow>
                ))
              }
            />
            <PeopleCard
              {...list}
              title={`Followers (${profile.followersCount})`}
              none="No followers yet"
              rows={
                followers &&
                followers.map((follower) => (
                  <PersonRow key={follower.id} person={follower} isBusy={running.includes(`follower ${follower.id}`)}>
                    <Button size="small" kind="quiet" label="Remove" onPress={() => removeFollower(follower)} />
                  </PersonRow>
                ))
              }
            />
          </>
        )}
      </ScrollView>
      {message !== '' && <Toast text={message} onEnd={() => setMessage('')} />}
    </View>
  );
}

/**
 * Spells out what the current setting means for others. It follows the profile's value and not the
 * press, so it changes together with the switch.
 */
const Summary = ({ isPrivate }: { isPrivate: boolean }) => (
  <View style={styles.summary}>
    <Icon name={isPrivate ? 'lock-outline' : 'earth'} size={size.iconMedium} color="muted" />
    <AppText type="small" color="soft" style={styles.summaryText}>
      {isPrivate
        ? 'Your profile header can still be found in search, but your content is hidden until you approve a follower.'
        : 'Anyone can see your profile and posts. New followers are approved immediately.'}
    </AppText>
  </View>
);

/**
 * The summary's text takes the width left beside the icon and wraps within it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  summary: { flexDirection: 'row', gap: space.m, paddingVertical: space.s, paddingHorizontal: space.l },
  summaryText: { flex: 1 },
});
