import { useState, type ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { isRemoteAddress } from '@/core/media/remoteAddress';
import { color } from '@/shell/theme';
import { useCachedMediaUri } from '@/shell/widgets/useCachedMediaUri';

import { Film, type FilmProps } from './Film';

export interface ExerciseMediaProps extends Omit<FilmProps, 'onPicture'> {
  /** Exercises beside the one that shows lie ready behind it, so that a change never shows an empty screen. */
  isShown: boolean;
  /** Stands where there is neither film nor picture. */
  children: ReactNode;
}

export function ExerciseMedia({ isShown, children, ...film }: ExerciseMediaProps) {
  const { exercise } = film;
  const picture = useCachedMediaUri(exercise.thumbnailUrl, { download: true });
  // Lists have stored this one. It stands in while the large one comes over the network for the first time.
  const smallPicture = useCachedMediaUri(exercise.thumbnailSmallUrl);
  const isPictureHere = picture !== null && !isRemoteAddress(picture);
  const [isFilmSeen, setIsFilmSeen] = useState(false);
  const hasFilm = Boolean(exercise.hlsUrl || exercise.videoUrl);
  return (
    <View aria-hidden={!isShown} style={[styles.place, isShown && styles.shown]}>
      {isShown && hasFilm && <Film {...film} onPicture={setIsFilmSeen} />}
      <View style={[styles.pictures, isFilmSeen && styles.hidden]}>
        {smallPicture && !isPictureHere && (
          <Image source={{ uri: smallPicture }} blurRadius={8} resizeMode="cover" style={styles.picture} />
        )}
        {picture && <Image source={{ uri: picture }} resizeMode="cover" style={styles.picture} />}
      </View>
      {isShown && !hasFilm && !picture && children}
    </View>
  );
}

const filling = { position: 'absolute', inset: 0 } as const;

const styles = StyleSheet.create({
  place: { ...filling, backgroundColor: color.ground },
  shown: { zIndex: 1 },
  pictures: { ...filling, pointerEvents: 'none' },
  hidden: { opacity: 0 },
  picture: filling,
});
