/*
 * Shows above the text field what a draft carries besides its words: the message being answered or
 * the chosen photo. Both previews fill the same row with a mark, some text and a close button. No
 * state is held here, so a row disappears when the parent has changed the draft and stops
 * rendering it.
 */
import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { keepsFocus } from '@/shell/widgets/press/keepsFocus';

import { replyPreviewText, type MessageRecord } from '../../messages/records';
import type { MessageAttachmentDraft } from '../../outbox/records';

interface PreviewProps {
  mark: ReactNode;
  /** Of the button that takes it back. */
  label: string;
  onRemove(): void;
  children: ReactNode;
}

/**
 * The middle takes the width left over, so a long name is cut to one line and the close button
 * stays in view.
 */
const Preview = ({ mark, label, onRemove, children }: PreviewProps) => (
  <View {...keepsFocus} style={styles.row}>
    {mark}
    <View style={styles.text}>{children}</View>
    <IconButton icon="close" label={label} size={20} onPress={onRemove} />
  </View>
);

/** The message that is being answered. */
export const ReplyPreview = ({ message, onRemove }: { message: MessageRecord; onRemove(): void }) => (
  <Preview mark={<View style={styles.bar} />} label="Cancel reply" onRemove={onRemove}>
    <AppText type="small" numberOfLines={1}>
      Replying to @{message.sender?.username || 'user'}
    </AppText>
    <AppText type="small" color="soft" numberOfLines={1}>
      {replyPreviewText(message)}
    </AppText>
  </Preview>
);

/** What goes out with the next words. */
export const AttachmentPreview = ({
  attachment,
  onRemove,
}: {
  attachment: MessageAttachmentDraft;
  /**
   * The composer releases the photo's files here too, whereas cancelling a reply just clears a
   * field of the draft.
   */
  onRemove(): void;
}) => (
  <Preview
    mark={<Image source={{ uri: attachment.uri }} style={styles.picture} />}
    label="Remove photo"
    onRemove={onRemove}
  >
    <AppText type="small" numberOfLines={1}>
      {attachment.name}
    </AppText>
  </Preview>
);

/**
 * The bar has no height of its own; stretching makes it as high as the text beside it, less its
 * margins.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  text: { flex: 1 },
  bar: {
    width: 3,
    alignSelf: 'stretch',
    marginVertical: space.xs,
    borderRadius: radius.pill,
    backgroundColor: color.accent,
  },
  picture: { width: 44, height: 44, borderRadius: radius.field, backgroundColor: color.control },
});
