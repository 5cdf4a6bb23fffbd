import type { SessionStatus } from '@/core/contract/sessions';
import { StyleSheet, View } from 'react-native';

import { sessionColor, size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { Button } from '@/shell/widgets/Button';
import { IconButton } from '@/shell/widgets/IconButton';
import { PillButton, pillLooks } from '@/shell/widgets/buttons/PillButton';
import { StillView } from '@/shell/widgets/press/StillView';

import { findStatusMeta, isAhead, SESSION_STATUS_META } from '../sessionStatuses';

export interface SessionActionsProps {
  status: string;
  /** What the coach does next: its button is the solid one. */
  isNext: boolean;
  onGoLive(): void;
  onEdit(): void;
  onStatusChange(status: SessionStatus): void;
  onDelete(): void;
}

/** For a status that this version doesn't know. */
const FROM_UNKNOWN: readonly SessionStatus[] = ['upcoming'];

/** What can be done with a session. What fits no more goes into the next line. */
export function SessionActions({ status, isNext, onGoLive, onEdit, onStatusChange, onDelete }: SessionActionsProps) {
  const edit = (
    <Button
      label="Edit"
      icon="pencil-outline"
      kind="quiet"
      size={isAhead({ status }) ? 'medium' : 'small'}
      onPress={onEdit}
    />
  );
  return (
    // With the status its buttons change, and the second tap of two would set another one.
    <StillView isStill={useIsSettling(status)} style={styles.actions}>
      {isAhead({ status }) && (
        <View style={styles.row}>
          <View style={styles.main}>
            <PillButton
              label={status === 'live' ? 'Resume' : 'Go Live'}
              icon="play-circle-outline"
              look={
                status === 'live'
                  ? { ground: sessionColor.live, ink: 'onAccent' }
                  : pillLooks[isNext ? 'solid' : 'tonal']
              }
              height={size.buttonMedium}
              type="actionMedium"
              side={space.l}
              stretch
              onPress={onGoLive}
            />
          </View>
          {edit}
        </View>
      )}
      <View style={[styles.row, styles.close]}>
        {!isAhead({ status }) && edit}
        {(findStatusMeta(status)?.next ?? FROM_UNKNOWN).map((next) => (
          <StatusButton key={next} status={next} onPress={() => onStatusChange(next)} />
        ))}
        <IconButton
          icon="trash-can-outline"
          label="Delete session"
          color="bad"
          round
          size={size.buttonSmall}
          ground="control"
          onPress={onDelete}
        />
      </View>
    </StillView>
  );
}

function StatusButton({ status, onPress }: { status: SessionStatus; onPress(): void }) {
  const { label, icon, color } = SESSION_STATUS_META[status];
  return (
    <PillButton
      label={label}
      icon={icon}
      look={{ ground: 'transparent', ink: color, line: 'outline', light: true }}
      height={size.buttonSmall}
      type="caption"
      side={10}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  actions: { gap: space.s },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  // On most phones they all stand in one line.
  close: { columnGap: 6 },
  main: { flexGrow: 1 },
});
