/*
 * Draws a person found by the search as a row that starts a conversation when pressed, with a
 * spinner in place of the arrow while that goes on.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import type { MessageUserRef } from '../../messages/records';
import { PersonAvatar } from '../../widgets/PersonAvatar';

interface NewChatRowProps {
  person: MessageUserRef;
  /** Their conversation is being started. */
  isStarting: boolean;
  /**
   * Gets the person back, so one function can serve all rows and `memo` can skip those that
   * haven't changed.
   */
  onPress(person: MessageUserRef): void;
}

/** Somebody whom the viewer hasn't written to yet. */
export const NewChatRow = memo(function NewChatRow({ person, isStarting, onPress }: NewChatRowProps) {
  // A button and not a link like `ConversationRow`, since a conversation has to be started before
  // there is one to open. Just the row being started is disabled.
  return (
    <Touchable role="button" disabled={isStarting} onPress={() => onPress(person)} style={styles.row}>
      <View style={styles.avatar}>
        <PersonAvatar person={person} size={46} />
      </View>
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>{`@${person.username}`}</AppText>
        <AppText type="small" color="muted" numberOfLines={1}>
          Send a message
        </AppText>
      </View>
      {isStarting ? <Spinner /> : <Icon name="arrow-right" size={size.iconMedium} color="muted" />}
    </Touchable>
  );
});

/**
 * An avatar of 46 centred in 52 leaves 3 on either side.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 64, paddingHorizontal: space.l },
  // As wide as in a conversation's row, so that all names stand in one line.
  avatar: { width: 52, alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
});
