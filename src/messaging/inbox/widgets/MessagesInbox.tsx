import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { lateComponent } from '@/shell/lateComponent';
import { openSection } from '@/shell/navigation';
import { color } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

// The code of this section is on the device before anybody opens it; the gate's comes only then.
const MessageRecoveryGate = lateComponent(
  async () => (await import('../../recovery/widgets/MessageRecoveryGate')).MessageRecoveryGate,
);

/** The person's conversations, in the tab bar and, with a way back, over other screens. */
export function MessagesInbox({ onBack }: { onBack?(): void }) {
  const { isAuthLoading, isLoggedIn } = useSession();
  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Messages"
        onBack={onBack}
        actions={
          isLoggedIn && (
            <IconButton
              round
              icon="shield-lock-outline"
              label="Message security"
              onPress={() => router.push('/messages/security')}
            />
          )
        }
      />
      {isLoggedIn && (
        <MessageRecoveryGate>
          <View style={styles.middle}>
            <EmptyState
              icon="message-lock-outline"
              title="Your conversations will appear here"
              message="Only you and the person you write to can read them."
              actions={[{ label: 'Find people', onPress: () => openSection('/explore') }]}
            />
          </View>
        </MessageRecoveryGate>
      )}
      {!isLoggedIn && !isAuthLoading && (
        <View style={styles.middle}>
          <EmptyState icon="message-outline" title="Sign in to view messages" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
});
