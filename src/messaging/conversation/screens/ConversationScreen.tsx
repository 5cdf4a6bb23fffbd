/*
 * Draws the page of one conversation, whose id comes from the route. A signed-in viewer gets the
 * conversation inside the recovery gate, anybody else a header and the request to sign in.
 */
import { useEffect } from 'react';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import { goBack } from '@/shell/navigation';
import { color } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { MessageRecoveryGate } from '../../recovery/widgets/MessageRecoveryGate';
import { SignInToRead } from '../../widgets/SignInToRead';
import { OpenConversation } from '../widgets/OpenConversation';

const backToInbox = () => goBack('/(tabs)/messages-tab');

export function ConversationScreen() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  const { isLoggedIn } = useSession();
  // `void` makes the effect return undefined; React would otherwise be given a promise where it
  // expects a cleanup function.
  useEffect(() => void useProfileStore.getState().loadMe(), []);
  // The key mounts the conversation anew for another id, so that no state is carried from one to
  // the next.
  return (
    <View style={styles.screen}>
      {isLoggedIn ? (
        <MessageRecoveryGate header={<ScreenHeader title="Encrypted messages" onBack={backToInbox} />}>
          <OpenConversation key={id} conversationId={id} onBack={backToInbox} />
        </MessageRecoveryGate>
      ) : (
        <>
          <ScreenHeader title="Messages" onBack={backToInbox} />
          <SignInToRead />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
