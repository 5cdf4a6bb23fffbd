/*
 * Takes the place of the map when the position may not be used. The button hands the request back
 * through `onAllow`, a hint names the device settings as the other way, and whatever the caller
 * passes as children stands below.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';

export interface PermissionNoticeProps {
  onAllow(): void;
  /** What can be done without the position. */
  children?: ReactNode;
}

export const PermissionNotice = ({ onAllow, children }: PermissionNoticeProps) => (
  <View style={styles.notice}>
    <EmptyState
      isLocked
      icon="map-marker-off-outline"
      title="Location permission needed"
      message="Allow location access to track runs with GPS. You can always log runs manually."
      actions={[{ label: 'Allow location', onPress: onAllow }]}
    />
    <AppText type="small" color="muted" align="center" style={styles.hint}>
      If nothing pops up, enable location for Kavel in your device settings.
    </AppText>
    {children && <View style={styles.rest}>{children}</View>}
  </View>
);

/**
 * The negative margin draws `hint` up towards the button it explains, against the space that the
 * block above leaves below itself.
 */
const styles = StyleSheet.create({
  notice: { flex: 1, justifyContent: 'center', alignItems: 'center', paddingHorizontal: space.l },
  rest: { marginTop: space.xl },
  hint: { maxWidth: 300, marginTop: -space.xl },
});
