/*
 * Shows a voice note as a play button, bars to seek in, a time and a speed. `useVoicePlayer` gets
 * all the props and gives back both the values to draw and the controls; a press goes to `toggle`,
 * `seek` or `changeSpeed`, and its effect comes back as new values from the hook. Which note is
 * active is held by the caller, not here.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import type { MessageAttachmentRecord } from '../messages/records';
import { playbackTimeLabel } from './times';
import { useVoicePlayer } from './useVoicePlayer';
import { SeekBars } from './SeekBars';

export interface VoiceMessageBubbleProps {
  messageId: string;
  attachment: MessageAttachmentRecord;
  /** The message whose note plays; one at a time. */
  activeMessageId: string | null;
  /**
   * The caller must keep this id and hand it to every bubble as `activeMessageId`; the bubbles
   * learn of each other through nothing else here.
   */
  onActivate(messageId: string | null): void;
  /** The file can't be played any more. */
  onPlaybackExpired?(): void;
}

/** A list may use a row again for another message, whose note starts anew. */
export const VoiceMessageBubbleComponent = memo(function VoiceMessageBubbleComponent(props: VoiceMessageBubbleProps) {
  // Another id is another key, so React drops the old `VoiceNote` with the state of its hook. When
  // only the file of a message changes, the key stays and the hook has to deal with it.
  return <VoiceNote key={props.messageId} {...props} />;
});

function VoiceNote(props: VoiceMessageBubbleProps) {
  const { fileUrl, waveform } = props.attachment;
  const { positionMs, durationMs, isPlaying, isLoading, speed, toggle, seek, changeSpeed } = useVoicePlayer(props);
  // A note paused at 3 seconds goes on showing 0:03. One that stands still at 0 shows its full
  // length instead.
  const isUnderway = isPlaying || positionMs > 0;
  return (
    <View style={styles.note}>
      <IconButton
        icon={isLoading ? 'dots-horizontal' : isPlaying ? 'pause' : 'play'}
        label={isPlaying ? 'Pause voice message' : 'Play voice message'}
        round
        size={40}
        ground="control"
        color="accent"
        disabled={!fileUrl}
        onPress={toggle}
      />
      <View style={styles.sound}>
        <SeekBars waveform={waveform} positionMs={positionMs} durationMs={durationMs} onSeek={seek} />
        <View style={styles.below}>
          <AppText type="caption" color="muted" style={styles.time}>
            {playbackTimeLabel(isUnderway ? positionMs : durationMs)}
          </AppText>
          <Touchable role="button" aria-label={`Speed ${speed}×`} onPress={changeSpeed} style={styles.speed}>
            <AppText type="caption" color="soft" style={styles.strong}>
              {speed}×
            </AppText>
          </Touchable>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  note: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  sound: { flexShrink: 1 },
  below: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-start' },
  time: { fontVariant: ['tabular-nums'] },
  // Answers as far as the bubble's edge.
  speed: { width: 52, alignItems: 'flex-end', paddingBottom: space.l, marginBottom: -space.l },
  strong: { fontWeight: '700' },
});
