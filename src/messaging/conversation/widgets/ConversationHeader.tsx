import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { HeaderFade } from '@/shell/widgets/look/HeaderFade';
import { IconButton } from '@/shell/widgets/IconButton';
import type { ColorName } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import type { ConversationRecord, MessageUserRef } from '../../messages/records';
import { PersonAvatar } from '../../widgets/PersonAvatar';

export interface ConversationHeaderProps {
  /** Missing until the list of conversations is there. */
  conversation: ConversationRecord | undefined;
  /** Null until something tells who it is. */
  other: MessageUserRef | null;
  /** The other person is writing. */
  isTyping: boolean;
  /** Somebody reads with a device that wasn't there when the viewer last looked. */
  devicesChanged: boolean;
  onBack(): void;
  /** Asks how the conversation is encrypted. */
  onOpenSafety(): void;
}

export const isEncrypted = (conversation: ConversationRecord | undefined): boolean =>
  conversation?.cryptoMode === messageE2eeCoordinator.E2EE_VERSION;

function stateOf(conversation: ConversationRecord | undefined, isTyping: boolean, isActive: boolean): string {
  if (isTyping) return 'typing…';
  if (isEncrypted(conversation)) return '🔒 End-to-end encrypted';
  return isActive ? 'Active now' : 'Private chat';
}

export function ConversationHeader(props: ConversationHeaderProps) {
  const { conversation, other, isTyping, devicesChanged, onBack, onOpenSafety } = props;
  const insets = useInsets();
  // Without reception nobody knows who is there.
  const isActive = useIsOnline() && conversation?.otherOnline === true;
  const ink: ColorName = devicesChanged ? 'warn' : isTyping ? 'accent' : isActive ? 'good' : 'muted';

  const title = (
    <>
      <AppText type="head" role="heading" numberOfLines={1}>
        {other?.username ? `@${other.username}` : 'Messages'}
      </AppText>
      <AppText type="caption" color={ink} numberOfLines={1} accessibilityLiveRegion="polite">
        {stateOf(conversation, isTyping, isActive)}
      </AppText>
    </>
  );
  return (
    // Two lines are higher than a title, and have to stay clear of the shell's `SyncingTag`.
    <View style={[styles.header, { paddingTop: insets.top + space.l }]}>
      <IconButton icon="arrow-left" label="Back" color="text" onPress={onBack} />
      <PersonAvatar person={other} size={34} isActive={isActive} />
      {isEncrypted(conversation) ? (
        <Touchable
          role="button"
          aria-label="View end-to-end encryption details"
          onPress={onOpenSafety}
          style={styles.title}
        >
          {title}
        </Touchable>
      ) : (
        <View style={styles.title}>{title}</View>
      )}
      <HeaderFade />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    // The list scrolls under its lower edge.
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingLeft: space.s,
    paddingRight: space.l,
    paddingBottom: space.xs,
  },
  title: { flex: 1, justifyContent: 'center', minHeight: size.touch },
});
