import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { SIGN_IN_PATH } from '@/shell/navigation';
import { color } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { MessageRecoveryGate } from '../../recovery/widgets/MessageRecoveryGate';
import { Conversations } from './Conversations';
import { InboxHeader, type InboxHeaderProps } from './InboxHeader';

const toSignIn = { label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) };

/** The person's conversations, in the tab bar and, with a way back, over other screens. */
export function MessagesInbox({ onBack }: InboxHeaderProps) {
  const { isAuthLoading, isLoggedIn } = useSession();
  return (
    <View style={styles.screen}>
      {isLoggedIn ? (
        <MessageRecoveryGate header={<InboxHeader onBack={onBack} />}>
          <Conversations onBack={onBack} />
        </MessageRecoveryGate>
      ) : (
        <>
          <InboxHeader onBack={onBack} isSignedOut />
          <View style={styles.middle}>
            {!isAuthLoading && (
              <EmptyState icon="message-outline" title="Sign in to view messages" actions={[toSignIn]} />
            )}
          </View>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
});
