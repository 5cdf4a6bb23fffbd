/*
 * Draws one medium of a run in layers: the still picture lowest, a muted and looping video over
 * it, then a touch area that pauses. The layers that appear follow from the medium's type, status
 * and addresses. Pausing is decided by the parent, which hears of taps through `onTogglePaused`
 * and passes the flag back down.
 */
import { StyleSheet, View } from 'react-native';

import { Picture } from '@/shell/widgets/pictures/Picture';
import { WorkoutVideoPlayer } from '@/exercises/widgets/WorkoutVideoPlayer';
import { color, radius } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import { Pill } from '@/shell/widgets/signs/Pill';
import { Touchable } from '@/shell/widgets/Touchable';
import { useCachedMediaUri } from '@/shell/widgets/pictures/useCachedMediaUri';

import type { PostMediaItem } from '../../records';

interface RunMediaPageProps {
  medium: PostMediaItem;
  /** Near enough to have its video there. */
  isLoaded: boolean;
  /** The one that is looked at. */
  isCurrent: boolean;
  isPaused: boolean;
  fit: 'contain' | 'cover';
  onTogglePaused(): void;
}

/** One photo or video of a run. */
export function RunMediaPage({ medium, isLoaded, isCurrent, isPaused, fit, onTogglePaused }: RunMediaPageProps) {
  const { type, status, imageUrl, thumbnailUrl } = medium;
  // The stream is preferred and the plain video address is used when there is none. Anything but a
  // video gets null, which leaves out both player and touch area.
  const filmUrl = type === 'video' ? (medium.hlsUrl ?? medium.videoUrl) : null;
  // An image without an address of its own falls back to the thumbnail, and a video always uses
  // the thumbnail.
  const pictureUrl = (type === 'image' && imageUrl) || thumbnailUrl;
  // The player depends on an address and not on the status: a video that isn't 'ready' may play
  // under the pill, but it has no touch area to pause it.
  return (
    <View style={styles.page}>
      {pictureUrl && <Photo address={pictureUrl} fit={fit} />}
      {filmUrl && isLoaded && (
        <WorkoutVideoPlayer
          source={{ uri: filmUrl }}
          shouldPlay={isCurrent && !isPaused}
          isLooping
          isMuted
          resizeMode={fit}
          pointerEvents="none"
          style={styles.filling}
        />
      )}
      {!filmUrl && !pictureUrl && <Icon name="image-off-outline" size={56} color="faint" />}
      {status !== 'ready' && <Pill label={status === 'failed' ? 'Media unavailable' : 'Processing…'} />}
      {filmUrl && status === 'ready' && (
        <Touchable
          role="button"
          isQuiet
          aria-label={isPaused ? 'Play video' : 'Pause video'}
          disabled={!isCurrent}
          onPress={onTogglePaused}
          style={[styles.filling, styles.centre]}
        >
          {isCurrent && isPaused && (
            <View style={styles.disc}>
              <Icon name="play" size={40} />
            </View>
          )}
        </Touchable>
      )}
    </View>
  );
}

function Photo({ address, fit }: { address: string; fit: RunMediaPageProps['fit'] }) {
  // The hook needs an address, so it sits in a component that is mounted only when there is one.
  // Nothing is drawn while `uri` is empty.
  const uri = useCachedMediaUri(address, { download: true });
  return uri && <Picture source={{ uri }} fit={fit} onLoad={() => {}} />;
}

const filling = { position: 'absolute', inset: 0 } as const;
const centre = { alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  page: { flex: 1, ...centre },
  filling,
  centre,
  disc: { ...centre, width: 80, height: 80, borderRadius: radius.pill, backgroundColor: color.smoke },
});
