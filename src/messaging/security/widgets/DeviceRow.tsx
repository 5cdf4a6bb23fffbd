/*
 * Draws one messaging device as a list item: icon and name from its platform, when it was last
 * active, its id, and a warning line while it isn't active. The device in use gets a status mark
 * where the others get a bin button, so the row doesn't offer to remove the device it is shown on.
 * It keeps no state: a press goes straight to the caller, who decides what removal involves.
 */
import { StyleSheet, View } from 'react-native';

import { dayAndTime } from '@/core/format';
import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';

import type { MessageDevice } from '../store';
import { isAwaitingApproval } from '../useMessageSecurity';

interface DeviceRowProps {
  device: MessageDevice;
  disabled: boolean;
  onRemove(): void;
}

/**
 * A platform that isn't listed here gets the general phone icon in the row.
 */
const ICONS = new Map<string, IconName>([
  ['web', 'web'],
  ['ios', 'apple'],
]);

/**
 * The sum is made before `||` is applied, so an empty platform gives '' and then 'Device', while
 * 'ios' gives 'Ios'.
 */
const nameOf = (platform: string) => platform.charAt(0).toUpperCase() + platform.slice(1) || 'Device';

export function lastSeenLabel(lastSeenAt: string): string {
  const time = dayAndTime(lastSeenAt);
  return time ? `Last active ${time}` : 'Recently active';
}

export function DeviceRow({ device, disabled, onRemove }: DeviceRowProps) {
  // Among inactive devices only one that awaits approval is told apart; any other retiredReason
  // reads 'Suspended'.
  const { active, deviceId, isCurrent, lastSeenAt, platform } = device;
  return (
    <View role="listitem" style={styles.row}>
      <Icon name={ICONS.get(platform) ?? 'cellphone'} color="soft" />
      <View style={styles.texts}>
        <AppText type="bodyStrong">{nameOf(platform) + (isCurrent ? ' · This device' : '')}</AppText>
        <AppText type="small" color="soft">
          {lastSeenLabel(lastSeenAt)}
        </AppText>
        {!active && (
          <AppText type="small" color="warn">
            {isAwaitingApproval(device) ? 'Awaiting recovery approval' : 'Suspended'}
          </AppText>
        )}
        <AppText type="caption" color="muted" numberOfLines={1}>
          {deviceId}
        </AppText>
      </View>
      {isCurrent ? (
        <View style={styles.mark}>
          <Icon name={active ? 'check-circle-outline' : 'clock-outline'} color={active ? 'accent' : 'warn'} />
        </View>
      ) : (
        <IconButton
          icon="trash-can-outline"
          label="Remove messaging device"
          color="bad"
          disabled={disabled}
          onPress={onRemove}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    paddingLeft: space.l,
    paddingRight: space.s,
    ...surface.card,
  },
  texts: { flex: 1, gap: 2 },
  mark: { width: size.touch, alignItems: 'center' },
});
