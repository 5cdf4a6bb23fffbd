import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { useMessageStore } from '@/messaging/store';
import { color, radius, space } from '@/shell/theme';

import { MenuRow } from '../../widgets/MenuRow';

export function ProfileMenu() {
  const router = useRouter();
  const unreadMessages = useMessageStore((store) => store.unreadCount);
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

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderRadius: radius.card,
    backgroundColor: color.card,
  },
});
