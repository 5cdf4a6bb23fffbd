/*
 * Chooses by the session between the conversations behind the recovery gate and a request to sign
 * in, under a header either way.
 */
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { useSession } from '@/shell/useSession';

import { MessageRecoveryGate } from '../../recovery/widgets/MessageRecoveryGate';
import { SignInToRead } from '../../widgets/SignInToRead';
import { Conversations } from './Conversations';
import { InboxHeader, type InboxHeaderProps } from './InboxHeader';

/** The person's conversations, in the tab bar and, with a way back, over other screens. */
export function MessagesInbox({ onBack }: InboxHeaderProps) {
  // `Conversations` brings its own header with search and compose button, so the gate gets a
  // separate one without them. Signed out, the header has no actions at all.
  const { isLoggedIn } = useSession();
  return (
    <View style={styles.screen}>
      {isLoggedIn ? (
        <MessageRecoveryGate header={<InboxHeader onBack={onBack} />}>
          <Conversations onBack={onBack} />
        </MessageRecoveryGate>
      ) : (
        <>
          <InboxHeader onBack={onBack} isSignedOut />
          <SignInToRead />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
