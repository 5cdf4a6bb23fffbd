/*
 * Chooses between the viewer's own profile and an invitation to sign in, by the session's state.
 * The signed-in half is a scrolling column of widgets that read their data from stores, and this
 * screen has the profile and the unread messages loaded for them when it is shown. Nothing is
 * passed down, so a widget can be moved or removed on its own.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { useMessageStore } from '@/messaging/store';
import { NotificationPreview } from '@/social/community/notifications/widgets/NotificationPreview';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { LogOutRow } from '../widgets/LogOutRow';
import { OwnHeader } from '../widgets/OwnHeader';
import { ProfileMenu } from '../widgets/ProfileMenu';

/** The profile's tab: who the viewer is, what is new, and the way to everything of theirs. */
export function ProfileScreen() {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Two components rather than a condition within one: the hook that loads runs just for somebody
  // signed in.
  return isLoggedIn ? <OwnProfile /> : <SignedOut />;
}

/** None of these rejects: what was shown stays. */
function load(): void {
  // Both go out side by side and neither is awaited; the widgets follow the stores as answers come
  // in.
  void useProfileStore.getState().loadMe();
  void useMessageStore.getState().loadUnreadCount();
}

function OwnProfile() {
  const insets = useInsets();
  const bottomSpace = useBottomSpace(space.m);
  // `load` lives outside the component, so the hook gets the same function at each render.
  useLoadWhenShown(load);
  return (
    <ScrollView
      style={styles.screen}
      contentContainerStyle={[styles.content, { paddingTop: insets.top + space.l, paddingBottom: bottomSpace }]}
    >
      <OwnHeader />
      <NotificationPreview />
      <ProfileMenu />
      <LogOutRow />
    </ScrollView>
  );
}

function SignedOut() {
  // Pushed on top of this screen, so going back from either form returns here.
  const router = useRouter();
  return (
    <View style={[styles.screen, styles.signedOut]}>
      <EmptyState
        icon="account-outline"
        title="Sign in to view your profile"
        actions={[
          { label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) },
          { label: 'Create account', onPress: () => router.push('/auth/register') },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.xl, paddingHorizontal: space.l },
  signedOut: { justifyContent: 'center' },
});
