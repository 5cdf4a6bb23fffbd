/*
 * Opens a layer over the screen with a row of reactions and, below it, the actions that fit the
 * message. Copying is done here, whereas reacting, replying and discarding are handed to the
 * parent. The menu has no open state: it asks to be closed through onClose, or the handler that
 * was called does so, and the parent then unmounts it.
 */
import { StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { copyText } from '@/native/clipboard';
import { appAlert } from '@/shell/dialog/appAlert';
import { hapticSelection } from '@/shell/haptics';
import { color, radius, space } from '@/shell/theme';
import { ActionRow } from '@/shell/widgets/rows/ActionRow';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/look/Eased';
import { Scrim } from '@/shell/widgets/layers/Scrim';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { Touchable } from '@/shell/widgets/Touchable';

import type { MessageRecord } from '../../messages/records';

const REACTIONS = { '❤\uFE0F': 'Heart', '🔥': 'Fire', '😂': 'Laughing', '💪': 'Strong', '👀': 'Eyes' };

export interface MessageMenuProps {
  message: MessageRecord;
  /** Each of these closes the menu as well. */
  onReact(emoji: string): void;
  onReply(): void;
  /** Only for a message that could not be sent. */
  onDiscard?(): void;
  /**
   * Called for a press on the scrim, for the layer's close request and after copying.
   */
  onClose(): void;
}

/** What can be done with a message. Mount it only while it is open. */
export function MessageMenu({ message, onReact, onReply, onDiscard, onClose }: MessageMenuProps) {
  // Waits for the clipboard before closing, so a failure is logged and announced while the menu is
  // still there. It closes in both cases.
  const copy = async () => {
    try {
      await copyText(message.body);
    } catch (error) {
      logFailure('Could not copy a message', error);
      appAlert('Could not copy this message');
    }
    onClose();
  };
  // The container lets presses through beside its two panels, so they reach the scrim underneath
  // and close the menu.
  return (
    <TopLayer label="Message" onRequestClose={onClose}>
      <Scrim onPress={onClose} />
      <Eased at={1} enters="quad" opacity={[0, 1]} style={styles.menu}>
        <View role="group" aria-label="Reactions" style={styles.reactions}>
          {Object.entries(REACTIONS).map(([emoji, name]) => {
            // Without a reaction of one's own no button is marked.
            const isMine = emoji === message.myReaction;
            return (
              <Touchable
                key={emoji}
                role="button"
                aria-label={name}
                aria-pressed={isMine}
                onPress={() => {
                  hapticSelection();
                  // Called with the same emoji even when it is given already; what a second press
                  // means is up to the parent.
                  onReact(emoji);
                }}
                style={[styles.reaction, isMine && styles.mine]}
              >
                <AppText selectable={false} allowFontScaling={false} style={styles.emoji}>
                  {emoji}
                </AppText>
              </Touchable>
            );
          })}
        </View>
        <View style={styles.actions}>
          <ActionRow label="Reply" icon="reply" onPress={onReply} />
          {message.body !== '' && <ActionRow label="Copy" icon="content-copy" onPress={() => void copy()} />}
          {onDiscard && <ActionRow label="Discard" icon="trash-can-outline" isDangerous onPress={onDiscard} />}
        </View>
      </Eased>
    </TopLayer>
  );
}

/**
 * A reaction has a transparent border from the start, so marking one as given changes colours and
 * doesn't shift the emoji.
 */
const styles = StyleSheet.create({
  menu: { pointerEvents: 'box-none', flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.s },
  reactions: {
    flexDirection: 'row',
    gap: space.xs,
    padding: space.s,
    borderRadius: radius.pill,
    backgroundColor: color.raised,
  },
  reaction: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.pill,
  },
  mine: { borderColor: color.accentLine, backgroundColor: color.accentGround },
  emoji: { fontSize: 26, lineHeight: 34 },
  actions: {
    width: 272,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.sheet,
    backgroundColor: color.raised,
  },
});
