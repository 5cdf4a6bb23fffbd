/*
 * Fills the place of the messages with a prompt whose button leads to the sign-in screen. While
 * the session is still loading the middle stays empty, so the prompt doesn't flash up for somebody
 * who is signed in.
 */
import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { SIGN_IN_PATH } from '@/shell/navigation';
import { useSession } from '@/shell/useSession';
import { EmptyState } from '@/shell/widgets/EmptyState';

const toSignIn = { label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) };

/** In place of messages, once it is known that nobody is signed in. */
export function SignInToRead() {
  const { isAuthLoading } = useSession();
  return (
    <View style={styles.middle}>
      {!isAuthLoading && <EmptyState icon="message-outline" title="Sign in to view messages" actions={[toSignIn]} />}
    </View>
  );
}

const styles = StyleSheet.create({ middle: { flex: 1, justifyContent: 'center' } });
