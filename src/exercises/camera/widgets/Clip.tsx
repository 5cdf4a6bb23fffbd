/*
 * Shows the video filling its container, under a poster and a spinner until the player reports
 * that it has loaded. The playing is left to whoever renders it, through the player's ref and its
 * callbacks.
 */
import { useState, type Ref } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { ClipPlayer } from '@/native/videoView';
import type { ClipPlayerHandle, ClipPlayerProps } from '@/native/videoView/types';
import { size } from '@/shell/theme';
import { Spinner } from '@/shell/widgets/Spinner';

export interface ClipProps extends Pick<ClipPlayerProps, 'uri' | 'isMuted' | 'onLoad' | 'onPosition' | 'onEnd'> {
  /** Covers the video while it loads. */
  posterUri: string | null;
  /**
   * The caller seeks and plays through this, as `useRepeatedClip` does on load and at the end.
   */
  player: Ref<ClipPlayerHandle>;
}

/** The recording. It fills whatever it is put into. */
export function Clip({ posterUri, player, onLoad, ...video }: ClipProps) {
  const [isLoading, setIsLoading] = useState(true);
  return (
    <View style={styles.filling}>
      <ClipPlayer
        {...video}
        ref={player}
        resizeMode="cover"
        style={styles.filling}
        onLoad={(loaded) => {
          // The cover goes whether or not the caller has an `onLoad` of its own.
          setIsLoading(false);
          onLoad?.(loaded);
        }}
      />
      {isLoading && (
        <View style={[styles.filling, styles.loading]}>
          {posterUri && <Image source={{ uri: posterUri }} resizeMode="cover" style={styles.filling} />}
          <Spinner size={size.buttonLarge} />
        </View>
      )}
    </View>
  );
}

/**
 * An absolute view takes no room in the layout, so the parent must have a size of its own.
 */
const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  loading: { alignItems: 'center', justifyContent: 'center' },
});
