/*
 * Fills the screen with one exercise film: the film lies lowest, its poster covers it until the
 * film reports a picture, and a touch layer stretches over both. Muting, pausing and speed are
 * held here and handed to the film as well as to the controls, so the rail and the options sheet
 * change the same values. Likes, follows and shares go to the clip actions instead, while the like
 * state and the counts are read from `post`.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { FilmPoster } from '@/exercises/film/FilmPoster';
import { lateComponent } from '@/shell/lateComponent';
import { ToastCard } from '@/shell/widgets/layers/Toast';
import { Touchable } from '@/shell/widgets/Touchable';

import { followAuthor, likeClip, openAuthor, shareClip } from '../clipActions';
import type { ExerciseClip } from '../records';
import { useTaps } from '../../useTaps';
import { ClipAuthor } from './ClipAuthor';
import { ClipFilm, WIDEST_FILLING_CLIP } from './ClipFilm';
import { ClipComments } from './ClipComments';
import { ClipLayout } from './ClipLayout';
import { FeedActionRail } from './FeedActionRail';
import { TapMark, type TapMeaning } from './TapMark';

/**
 * The import runs inside the function, which keeps the options sheet out of this module's static
 * imports. It is rendered only while `sheet` is 'options'.
 */
const ClipOptions = lateComponent(async () => (await import('./ClipOptions')).ClipOptions);

const LONG_PRESS_MS = 350;
const speeds = [0.5, 1, 1.5, 2];

/**
 * Both kinds of clip take these props, with `Clip` as the type of the record, so the feed can
 * build one set of state and give it to either.
 */
export interface ClipProps<Clip> {
  post: Clip;
  /** The one that is watched. Only that one plays and takes touches. */
  isActive: boolean;
  /** The next one: its film lies ready. */
  shouldPreload: boolean;
  /** Its picture moves, or it has none that could: what comes next may load now. */
  onBegin(key: string): void;
}

/** An exercise film over the whole screen. */
export const FeedVideoPost = memo(function FeedVideoPost(props: ClipProps<ExerciseClip>) {
  const { post, isActive, shouldPreload, onBegin } = props;
  // This and the states below belong to this one clip: unmuting it or changing its speed doesn't
  // carry over to the next one.
  const [isMuted, setIsMuted] = useState(true);
  const [isPaused, setIsPaused] = useState(false);
  const [speed, setSpeed] = useState(1);
  const [isFilmSeen, setIsFilmSeen] = useState(false);
  const [mark, setMark] = useState<{ meaning: TapMeaning; tap: number }>();
  // One value stands for both sheets, so they can't be open together; undefined means that neither
  // is.
  const [sheet, setSheet] = useState<'options' | 'comments'>();
  const [isLinkCopied, setIsLinkCopied] = useState(false);

  // Both have to hold, in whichever order they come true, so a clip that is merely preloaded never
  // reports itself through `onBegin`.
  const hasBegun = isActive && isFilmSeen;
  useEffect(() => {
    if (hasBegun) onBegin(post.key);
  }, [hasBegun, onBegin, post.key]);

  // The count serves as the `key` of `TapMark`. Two likes in a row get 1 and 2, so the second
  // mounts a new mark and its motion runs again.
  const showMark = (meaning: TapMeaning) => setMark((before) => ({ meaning, tap: (before?.tap ?? 0) + 1 }));
  const taps = useTaps({
    onSingle() {
      // `isPaused` keeps this render's value after the setter, so the next line still reads the
      // state before the tap: tapping a paused film shows 'play'.
      setIsPaused(!isPaused);
      showMark(isPaused ? 'play' : 'pause');
    },
    onDouble() {
      // A double tap on a clip that is already liked shows the heart without calling `likeClip`,
      // whereas the rail's button calls it in either state.
      if (!post.likedByMe) likeClip(post);
      showMark('like');
    },
  });
  // The remainder leads from the last speed back to the first: 1 at index 1 gives 1.5, and 2 at
  // index 3 gives (3 + 1) % 4 = 0, which is 0.5.
  const cycleSpeed = () => setSpeed(speeds[(speeds.indexOf(speed) + 1) % speeds.length]!);
  const toggleMuted = () => setIsMuted(!isMuted);

  return (
    <>
      <ClipLayout
        about={
          <>
            {isLinkCopied && <ToastCard text="Link copied" onEnd={() => setIsLinkCopied(false)} />}
            <ClipAuthor
              author={post.createdByProfile}
              name={post.name}
              onOpen={() => openAuthor(post)}
              onFollow={() => followAuthor(post)}
            />
          </>
        }
        rail={
          <FeedActionRail
            liked={post.likedByMe}
            likeCount={post.likeCount}
            commentCount={post.commentCount}
            speed={speed}
            muted={isMuted}
            onLike={() => likeClip(post)}
            onComment={() => setSheet('comments')}
            onShare={() => void shareClip(post).then(setIsLinkCopied)}
            onSpeed={cycleSpeed}
            onMute={toggleMuted}
          />
        }
      >
        {(isActive || shouldPreload) && (
          <ClipFilm
            key={post.hlsVersion}
            clip={post}
            isActive={isActive}
            isPaused={isPaused}
            isMuted={isMuted}
            speed={speed}
            onPicture={setIsFilmSeen}
          />
        )}
        <FilmPoster
          address={post.thumbnailUrl}
          smallAddress={post.thumbnailSmallUrl}
          download
          isHidden={isFilmSeen}
          widestFilling={WIDEST_FILLING_CLIP}
        />
        <Touchable
          role="button"
          isQuiet
          aria-label={isPaused ? 'Play video' : 'Pause video'}
          disabled={!isActive}
          delayLongPress={LONG_PRESS_MS}
          onPress={taps.tap}
          onLongPress={() => {
            taps.forget();
            setSheet('options');
          }}
          style={styles.filling}
        />
        {isActive && mark && <TapMark key={mark.tap} meaning={mark.meaning} />}
      </ClipLayout>
      {sheet === 'options' && (
        <ClipOptions
          clip={post}
          isMuted={isMuted}
          speed={speed}
          onFollow={() => followAuthor(post)}
          onOpenProfile={() => openAuthor(post)}
          onToggleMuted={toggleMuted}
          onSpeed={cycleSpeed}
          onClose={() => setSheet(undefined)}
        />
      )}
      {sheet === 'comments' && <ClipComments clip={post} onClose={() => setSheet(undefined)} />}
    </>
  );
});

const styles = StyleSheet.create({ filling: { position: 'absolute', inset: 0 } });
