/*
 * Lists the ways from the profile to the other parts of the app. Most rows are fixed; those for
 * the feed, workouts and explore come and go with the tabs the viewer has chosen for the bar.
 * Messages and Privacy carry counts from the message and profile stores, so they change without
 * this menu loading anything.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { NAV_TAB_OPTIONS, type NavTabKey } from '@/core/navPrefs/layout';
import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useMessageStore } from '@/messaging/store';
import { openSection } from '@/shell/navigation';
import { space, surface } from '@/shell/theme';

import { MenuRow } from '../../widgets/MenuRow';

/** Those that no menu below this one leads to. */
const ONLY_IN_BAR: Partial<Record<NavTabKey, { path: string; description: string }>> = {
  feed: { path: '/workouts/live_feed', description: 'Clips, runs and posts of people you follow' },
  workouts: { path: '/(tabs)/workouts', description: 'Your workouts and exercises' },
  explore: { path: '/(tabs)/explore', description: 'Find people and exercises' },
};

/** Everything that has no button in the tab bar is reached from here. */
export function ProfileMenu() {
  // Read through a selector, so a section's row appears as soon as its tab is taken out of the
  // bar.
  const tabs = useNavPrefsStore((store) => store.tabs);
  const router = useRouter();
  const unreadMessages = useMessageStore((store) => store.unreadCount);
  // The requests waiting for an answer, which the Privacy screen behind that row decides.
  const followRequests = useProfileStore((profile) => profile.followRequestsCount);
  return (
    <View style={styles.card}>
      <MenuRow
        icon="message-text-outline"
        title="Messages"
        description="Private inbox"
        count={unreadMessages}
        onPress={() => router.push('/messages')}
      />
      {NAV_TAB_OPTIONS.map(({ key, label, icon }) => {
        // With `feed` and `notes` in the bar, the rows for `workouts` and `explore` appear, in the
        // order of the options. A missing `nutrition` gives none: it isn't in `ONLY_IN_BAR`, since
        // Fitness leads there. A new tab option needs an entry in that table or a link in one of
        // the menus below, or it can't be reached once it leaves the bar.
        const section = tabs.includes(key) ? undefined : ONLY_IN_BAR[key];
        if (!section) return null;
        const { path, description } = section;
        // Sections of the bar are opened with `openSection`, while the fixed rows push a screen on
        // top of this one.
        return (
          <MenuRow key={key} icon={icon} title={label} description={description} onPress={() => openSection(path)} />
        );
      })}
      <MenuRow
        icon="arm-flex-outline"
        title="Fitness"
        description="Profile, progress, running, nutrition and notes"
        onPress={() => router.push('/(tabs)/profile/fitness')}
      />
      <MenuRow
        icon="whistle-outline"
        title="Coaching"
        description="Manage clients or connect with a trainer"
        onPress={() => router.push('/(tabs)/profile/coaching')}
      />
      <MenuRow
        icon="lock-outline"
        title="Privacy"
        description="Private account, requests and followers"
        count={followRequests}
        onPress={() => router.push('/(tabs)/profile/privacy')}
      />
      <MenuRow icon="cog-outline" title="App Settings" onPress={() => router.push('/(tabs)/profile/appsettings')} />
      <MenuRow
        icon="help-circle-outline"
        title="Help & Support"
        description="FAQ and feedback"
        onPress={() => router.push('/(tabs)/profile/help')}
      />
    </View>
  );
}

/**
 * The card's surface is spread last, so where it sets a padding of the same name, it wins.
 */
const styles = StyleSheet.create({
  card: {
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    ...surface.card,
  },
});
