/*
 * Lays out a picture and two lines of text for one person, with room for more at the end of the
 * row. The same content is placed either in a touchable link or in a plain view, depending on
 * whether onPress is given. The children stay outside the link, so buttons among them keep their
 * own presses.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import type { Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

export interface PersonProps {
  username: string;
  name: string;
  avatarUrl?: string | null;
  /** The second line, the user name unless told otherwise. */
  about?: string;
  aboutColor?: Ink;
  /** Makes picture and names a button. */
  onPress?(): void;
  /** Stands at the end. */
  children?: ReactNode;
}

export function Person(props: PersonProps) {
  // These defaults stand in for undefined only: a caller may pass on a missing colour as it is,
  // whereas an empty text would leave the second line blank.
  const { username, name, avatarUrl, about = `@${username}`, aboutColor = 'muted', onPress, children } = props;
  const who = (
    <>
      <CachedAvatar uri={avatarUrl} size={size.touch} label={username} />
      <View style={styles.names}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {name}
        </AppText>
        <AppText type="caption" color={aboutColor} numberOfLines={1}>
          {about}
        </AppText>
      </View>
    </>
  );
  return (
    <View style={styles.row}>
      {onPress ? (
        <Touchable role="link" aria-label={`${name}, ${about}`} onPress={onPress} style={styles.who}>
          {who}
        </Touchable>
      ) : (
        <View style={styles.who}>{who}</View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.touch },
  who: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  names: { flex: 1 },
});
