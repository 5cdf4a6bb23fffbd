/*
 * Draws the row that adds photos or a video to a post and, once there are some, a strip of tiles
 * that scrolls sideways. It keeps no state: the list, the picking flag and both actions come in
 * through `attachments`, so a press goes out to its owner and the result returns as a new list.
 */
import { Image, ScrollView, StyleSheet, View } from 'react-native';

import { color, disabledOpacity, radius, size, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Icon } from '../widgets/Icon';
import { IconButton } from '../widgets/IconButton';
import { Spinner } from '../widgets/Spinner';
import { Tag } from '../widgets/signs/Tag';
import { Touchable } from '../widgets/Touchable';

import { MOST_ATTACHMENTS, type ShareAttachment } from './attachments';
import type { Attachments } from './useAttachments';

export interface AttachmentPickerProps {
  attachments: Attachments;
  /**
   * Holds for the adding row alone: tiles can still be removed.
   */
  disabled?: boolean;
}

/** Adds photos and a video to a post, and shows them. */
export function AttachmentPicker({
  attachments: { attachments, isPicking, add, remove },
  disabled,
}: AttachmentPickerProps) {
  // A second picker must not open over the first, and at 4 of 4 nothing more would fit. The exact
  // comparison counts on a list that never exceeds the limit. While picking, the row is off but
  // not faded, as the spinner already tells why.
  const isOff = disabled || isPicking || attachments.length === MOST_ATTACHMENTS;
  return (
    <View>
      <Touchable
        role="button"
        disabled={isOff}
        onPress={() => void add()}
        style={[styles.row, isOff && !isPicking && styles.off]}
      >
        <Icon name="image-plus" size={size.iconMedium} color="accent" />
        <AppText type="bodyStrong" style={styles.label}>
          Add photos or video
        </AppText>
        {isPicking ? (
          <Spinner />
        ) : (
          <AppText type="small" color="muted">
            {attachments.length}/{MOST_ATTACHMENTS}
          </AppText>
        )}
      </Touchable>
      {attachments.length > 0 && (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.strip}>
          {attachments.map((item, index) => (
            <Tile key={item.id} item={item} place={index + 1} onRemove={() => remove(item.id)} />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * A photo shows itself, a video only an icon and a badge. `place` counts from 1 over both kinds,
 * so behind a video the first photo is called Photo 2. The video's label needs no number, as a
 * post has one at most.
 */
function Tile({ item: { type, uri }, place, onRemove }: { item: ShareAttachment; place: number; onRemove(): void }) {
  return (
    <View style={styles.tile}>
      {type === 'image' ? (
        <Image source={{ uri }} accessibilityLabel={`Photo ${place}`} style={styles.picture} />
      ) : (
        <>
          <Icon name="play-circle" size={32} />
          <View style={styles.badge}>
            <Tag label="VIDEO" />
          </View>
        </>
      )}
      <View style={styles.close}>
        <IconButton
          icon="close"
          label={type === 'image' ? `Remove photo ${place}` : 'Remove video'}
          round
          size={26}
          color="text"
          ground="smoke"
          onPress={onRemove}
        />
      </View>
    </View>
  );
}

/**
 * The tile clips its picture to the round corners. The badge and the close button are placed
 * absolutely, so they lie over the content without moving it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.buttonLarge },
  off: { opacity: disabledOpacity },
  label: { flex: 1 },
  strip: { gap: space.s, paddingBottom: space.s },
  tile: {
    width: 88,
    height: 88,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
    backgroundColor: color.control,
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%' },
  badge: { position: 'absolute', left: 6, bottom: 6 },
  close: { position: 'absolute', top: 4, right: 4 },
});
