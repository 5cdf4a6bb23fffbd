import { useId, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, disabledOpacity, size, space } from '../../theme';
import { AppText } from '../AppText';
import { Icon } from '../Icon';
import { Spinner } from '../Spinner';
import { SWITCH_WIDTH, SwitchFace } from '../fields/Switch';
import { Touchable } from '../Touchable';

interface RowProps {
  title: string;
  /** Wraps and is never cut. */
  description?: string;
  disabled?: boolean;
}

interface SwitchRowProps extends RowProps {
  value: boolean;
  onChange(value: boolean): void;
  /** It moves once the server has agreed; until then a spinner stands in its place. */
  busy?: boolean;
}

/** A setting that is on or off. The whole row is the target. Several of them stand in `SettingRows`. */
export function SwitchRow({ value, onChange, busy, ...row }: SwitchRowProps) {
  const id = useId();
  const explained = row.description && { accessibilityHint: row.description, 'aria-describedby': id };
  return (
    <Touchable
      role="switch"
      aria-label={row.title}
      {...explained}
      aria-checked={value}
      aria-busy={busy}
      disabled={row.disabled || busy}
      onPress={() => onChange(!value)}
    >
      <RowContent {...row} descriptionId={id} end={busy ? <Waiting /> : <SwitchFace value={value} />} />
    </Touchable>
  );
}

const Waiting = () => (
  <View style={styles.waiting}>
    <Spinner />
  </View>
);

/** A setting that leads on to where it is changed. */
export const LinkRow = ({ onPress, ...row }: RowProps & { onPress(): void }) => (
  <Touchable role="button" disabled={row.disabled} onPress={onPress}>
    <RowContent {...row} end={<Icon name="chevron-right" size={size.iconMedium} color="muted" />} />
  </Touchable>
);

/** Something that only tells how things are, or is set by the button below it. */
export const TextRow = ({ children, ...row }: RowProps & { children?: ReactNode }) => (
  <View>
    <RowContent {...row} />
    {children && <BelowRow>{children}</BelowRow>}
  </View>
);

/** A button that belongs to the row above it. */
export const BelowRow = ({ children }: { children: ReactNode }) => <View style={styles.below}>{children}</View>;

interface RowContentProps extends RowProps {
  descriptionId?: string;
  end?: ReactNode;
}

const RowContent = ({ title, description, descriptionId, disabled, end }: RowContentProps) => (
  <View style={[styles.row, disabled && styles.off]}>
    <View style={styles.texts}>
      <AppText type="bodyStrong">{title}</AppText>
      {description && (
        <AppText id={descriptionId} type="small" color="muted">
          {description}
        </AppText>
      )}
    </View>
    {end}
  </View>
);

/** Parts its rows by a line, as only settings are. */
export const SettingRows = ({ children }: { children: ReactNode[] }) =>
  children.filter(Boolean).map((row, index) => (
    <View key={index} style={index > 0 && styles.parted}>
      {row}
    </View>
  ));

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 64, paddingVertical: space.m },
  off: { opacity: disabledOpacity },
  below: { alignItems: 'flex-start', paddingBottom: space.m },
  waiting: { width: SWITCH_WIDTH, alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
  parted: { borderTopWidth: 1, borderTopColor: color.divider },
});
