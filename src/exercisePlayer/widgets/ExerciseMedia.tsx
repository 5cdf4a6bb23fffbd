/*
 * Fills its place with an exercise's film, covered by a still picture until the film reports that
 * it can be seen. Only the shown exercise mounts its film; the others keep just their picture
 * ready. Without a film, a picture gets a message about the processing over it, and where the
 * picture is missing as well the children stand in.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { Pill } from '@/shell/widgets/signs/Pill';

import { getExerciseProcessingMessage } from '@/exercises/processing';
import { Film, type FilmProps } from '@/exercises/film/Film';
import { FilmPoster } from '@/exercises/film/FilmPoster';

export interface ExerciseMediaProps extends Omit<FilmProps, 'onPicture'> {
  /** Exercises beside the one that shows lie ready behind it, so that a change never shows an empty screen. */
  isShown: boolean;
  /** Stands where there is neither film nor picture. */
  children: ReactNode;
}

export function ExerciseMedia({ isShown, children, ...film }: ExerciseMediaProps) {
  const { hlsUrl, videoUrl, thumbnailUrl, thumbnailSmallUrl } = film.exercise;
  const [isFilmSeen, setIsFilmSeen] = useState(false);
  const hasFilm = Boolean(hlsUrl || videoUrl);
  return (
    <View aria-hidden={!isShown} style={[styles.place, isShown && styles.shown]}>
      {isShown && hasFilm && <Film {...film} onPicture={setIsFilmSeen} />}
      <FilmPoster address={thumbnailUrl} smallAddress={thumbnailSmallUrl} download isHidden={isFilmSeen} />
      {isShown && !hasFilm && (thumbnailUrl ? <Progress exercise={film.exercise} /> : children)}
    </View>
  );
}

/** Says why nothing moves yet. */
function Progress({ exercise }: Pick<FilmProps, 'exercise'>) {
  const message = getExerciseProcessingMessage(exercise);
  return <View style={styles.progress}>{message && <Pill label={message} />}</View>;
}

/**
 * The places lie exactly on top of one another and are opaque, so the zIndex decides which one is
 * seen, whatever their order in the list.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', inset: 0, backgroundColor: color.ground },
  shown: { zIndex: 1 },
  progress: { position: 'absolute', inset: 0, justifyContent: 'center' },
});
