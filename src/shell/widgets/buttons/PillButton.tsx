import { StyleSheet, View } from 'react-native';

import { disabledOpacity, radius, size as sizes, type TypeName } from '../../theme';
import { AppText } from '../AppText';
import { Eased } from '../look/Eased';
import { Icon, type IconName } from '../Icon';
import { inkValue, type Ink } from '../look/ink';
import { Spinner } from '../Spinner';
import { Touchable } from '../Touchable';

export interface PillLook {
  ground: Ink;
  ink: Ink;
  /** The icon's, where it differs from the label's. */
  iconInk?: Ink;
  line?: Ink;
  /** The ground while pressed; without it the whole pill dims. */
  pressedGround?: Ink;
  /** For what waits until it is wanted. */
  light?: boolean;
}

export interface PillButtonProps {
  label: string;
  /** What a screen reader says instead, where the label says too little. */
  name?: string;
  onPress(): void;
  look: PillLook;
  height: number;
  type: TypeName;
  /** Room at the label's sides. */
  side: number;
  icon?: IconName;
  busy?: boolean;
  disabled?: boolean;
  stretch?: boolean;
}

/** What all buttons with a label are drawn by. */
export function PillButton({
  label,
  name = label,
  onPress,
  look,
  height,
  type,
  side,
  icon,
  busy,
  disabled,
  stretch,
}: PillButtonProps) {
  const isOff = disabled || busy;
  return (
    // The row keeps the pill as wide as its label where a column would stretch it.
    <View style={[styles.place, stretch && styles.stretched]}>
      <Touchable
        role="button"
        aria-label={name}
        aria-busy={busy}
        disabled={isOff}
        onPress={onPress}
        reach={Math.max(0, (sizes.touch - height) / 2)}
        style={[styles.touch, stretch && styles.wide, isOff && styles.off]}
      >
        {({ pressed }) => (
          <Eased
            at={pressed ? 1 : 0}
            opacity={look.pressedGround ? undefined : [1, 0.75]}
            style={[
              styles.pill,
              { minHeight: height, paddingHorizontal: side, backgroundColor: inkValue(look.ground) },
              look.line && { borderWidth: 1, borderColor: inkValue(look.line) },
            ]}
          >
            {look.pressedGround && (
              <Eased
                at={pressed ? 1 : 0}
                opacity={[0, 1]}
                style={[styles.tint, { backgroundColor: inkValue(look.pressedGround) }]}
              />
            )}
            <View style={[styles.label, busy && styles.hidden]}>
              {icon && (
                <View style={styles.icon}>
                  <Icon name={icon} size={sizes.iconSmall} color={look.iconInk ?? look.ink} />
                </View>
              )}
              <AppText type={type} color={look.ink} align="center" style={[styles.text, look.light && styles.light]}>
                {label}
              </AppText>
            </View>
            {busy && (
              <View style={styles.spinner}>
                <Spinner color={look.ink} />
              </View>
            )}
          </Eased>
        )}
      </Touchable>
    </View>
  );
}

const filling = { position: 'absolute', inset: 0 } as const;

const styles = StyleSheet.create({
  place: { flexDirection: 'row' },
  stretched: { alignSelf: 'stretch' },
  touch: { flexShrink: 1, borderRadius: radius.pill },
  wide: { flexGrow: 1 },
  off: { opacity: disabledOpacity },
  pill: { flexGrow: 1, justifyContent: 'center', borderRadius: radius.pill, overflow: 'hidden' },
  tint: filling,
  label: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingVertical: 4 },
  hidden: { opacity: 0 },
  // An icon has air of its own at its sides.
  icon: { marginLeft: -4 },
  text: { flexShrink: 1, fontWeight: '700' },
  light: { fontWeight: '500' },
  spinner: { ...filling, alignItems: 'center', justifyContent: 'center' },
});

export const pillLooks = {
  solid: { ground: 'accent', ink: 'onAccent', pressedGround: 'accentPressed' },
  tonal: { ground: 'accentGround', ink: 'accent' },
  quiet: { ground: 'control', ink: 'text' },
  line: { ground: 'transparent', ink: 'text', line: 'outline' },
  text: { ground: 'transparent', ink: 'soft', light: true },
  danger: { ground: 'danger', ink: 'onDanger' },
} satisfies Record<string, PillLook>;
