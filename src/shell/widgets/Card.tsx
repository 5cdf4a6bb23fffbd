import type { ReactNode } from 'react';
import { StyleSheet, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';

import { size, space, surface } from '../theme';
import { AppText } from './AppText';
import { Icon, type IconName } from './Icon';
import { Touchable } from './Touchable';

export interface CardProps {
  title?: string;
  /** Names the card in large letters instead of standing over its section in small ones. */
  isNamed?: boolean;
  icon?: IconName;
  hint?: string;
  /** At the end of the title's line. */
  action?: ReactNode;
  /** The one card of a screen that matters now. */
  isRaised?: boolean;
  /** Its rows bring air of their own. */
  hasRows?: boolean;
  /** The whole card is then the target. It leads on, unless it opens and closes. */
  onPress?(): void;
  isOpen?: boolean;
  onLayout?(event: LayoutChangeEvent): void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The ground that things which belong together lie on, with their title. */
export function Card({ isRaised, hasRows, onPress, isOpen, onLayout, style, children, ...head }: CardProps) {
  const look = [styles.card, isRaised && surface.raised, hasRows && styles.rows, style];
  const chevron = isOpen === undefined ? 'chevron-right' : isOpen ? 'chevron-up' : 'chevron-down';
  const content = (
    <>
      {head.title !== undefined && <Head {...head} chevron={onPress && chevron} />}
      {children}
    </>
  );
  if (!onPress) {
    return (
      <View onLayout={onLayout} style={look}>
        {content}
      </View>
    );
  }
  const role = isOpen === undefined ? 'link' : 'button';
  return (
    <Touchable role={role} aria-expanded={isOpen} onPress={onPress} onLayout={onLayout} style={look}>
      {content}
    </Touchable>
  );
}

type HeadProps = Pick<CardProps, 'title' | 'isNamed' | 'icon' | 'hint' | 'action'> & { chevron?: IconName };

const Head = ({ title, isNamed, icon, hint, action, chevron }: HeadProps) => (
  <View>
    <View style={styles.head}>
      {icon && <Icon name={icon} size={size.iconMedium} color="muted" />}
      <AppText
        type={isNamed ? 'head' : 'over'}
        color={isNamed ? 'text' : 'muted'}
        role="heading"
        aria-level={2}
        style={styles.title}
      >
        {title}
      </AppText>
      {action}
      {chevron && <Icon name={chevron} size={size.iconMedium} color="muted" />}
    </View>
    {hint && (
      <AppText type="small" color="muted" style={styles.hint}>
        {hint}
      </AppText>
    )}
  </View>
);

const styles = StyleSheet.create({
  card: { ...surface.card, gap: space.m, padding: space.l },
  rows: { gap: 0, paddingVertical: space.xs },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  hint: { marginTop: 2 },
});
