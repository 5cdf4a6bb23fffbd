import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { SIGN_IN_PATH } from '../navigation';
import { color } from '../theme';
import { EmptyState, type EmptyStateProps } from './EmptyState';
import { ScreenHeader } from './ScreenHeader';

export interface SignedOutScreenProps extends Pick<EmptyStateProps, 'icon' | 'message'> {
  /** Of the screen whose place it takes. */
  title: string;
  /** What an account is needed for: "Log in to post". */
  invitation: string;
  onBack?(): void;
}

/** For a screen that is of no use without an account. */
export function SignedOutScreen({ title, invitation, onBack, ...about }: SignedOutScreenProps) {
  const router = useRouter();
  return (
    <View style={styles.screen}>
      <ScreenHeader title={title} onBack={onBack} />
      <View style={styles.middle}>
        <EmptyState
          {...about}
          title={invitation}
          actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
});
