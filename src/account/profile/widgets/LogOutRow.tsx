/*
 * Draws the row that signs the viewer out. The question, the work and what follows belong to
 * `useSignOut`; the row starts it and shows that it is under way.
 */
import { StyleSheet } from 'react-native';

import { disabledOpacity, space } from '@/shell/theme';
import { useSignOut } from '@/shell/useSignOut';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

export function LogOutRow() {
  // While signing out, the row is disabled, dimmed and marked busy, so a second press can't ask
  // again.
  const { isSigningOut, askToSignOut } = useSignOut();
  return (
    <Touchable
      role="button"
      aria-busy={isSigningOut}
      disabled={isSigningOut}
      onPress={askToSignOut}
      style={[styles.row, isSigningOut && styles.off]}
    >
      {isSigningOut ? <Spinner size={24} color="bad" /> : <Icon name="logout" color="bad" />}
      <AppText type="bodyStrong" color="bad">
        Log out
      </AppText>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l, minHeight: 56, paddingHorizontal: space.l },
  off: { opacity: disabledOpacity },
});
