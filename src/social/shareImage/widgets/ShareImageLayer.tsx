/*
 * Shows a layer where a run's picture is previewed as a card or a sticker, then saved, shared or
 * handed to Instagram. The preview itself is what gets captured: `capture` takes the view behind
 * the `picture` ref, and usePictureActions gets that function and tells through `work` what is
 * under way. While `work` is not null, the mode switch and the sticker controls take no touches,
 * so nobody can change the drawing during a capture. The sticker's look comes from the preferences
 * store, which StickerControls writes and this layer reads, so a choice made there redraws the
 * sticker.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { captureView } from '@/native/viewCapture';
import { Segmented } from '@/shell/form/Segmented';
import { color, maxAppWidth, space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Eased } from '@/shell/widgets/look/Eased';
import { Scrim } from '@/shell/widgets/layers/Scrim';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { isInstagramStoryShareAvailable } from '../instagram';
import type { SharedRun } from '../records';
import { isDarkAccent, stickerDims, stickerFlags } from '../sticker';
import { toStickerOptions, useStickerPrefsStore } from '../store';
import { usePictureActions } from '../usePictureActions';
import { FittedView } from './FittedView';
import { RouteSticker } from './RouteSticker';
import { CARD, ShareCard } from './ShareCard';
import { StickerControls } from './StickerControls';

type PictureMode = 'card' | 'sticker';
const MODES: readonly { value: PictureMode; label: string }[] = [
  { value: 'card', label: 'Card' },
  { value: 'sticker', label: 'Sticker' },
];

/** Pixels for each unit of a drawing: both pictures are 1080 wide. */
const DENSITY = { card: 1080 / CARD.w, sticker: 3.6 };
/**
 * Width of the preview's border. It lies outside the captured view, so FittedView is given the
 * size plus this width on both sides.
 */
const FRAME = 1;

/** A promise, and what keeps it. */
function createSignal() {
  // Holds the place until the Promise constructor has run its callback, which it does at once. So
  // `give` is the real resolver by the time the object is returned. Giving twice is harmless,
  // since a promise settles once.
  let give = () => {};
  const given = new Promise<void>((resolve) => {
    give = resolve;
  });
  return { give, given };
}

export function ShareImageLayer({ post, onClose }: { post: SharedRun; onClose(): void }) {
  const insets = useInsets();
  const [mode, setMode] = useState<PictureMode>('card');
  const prefs = useStickerPrefsStore();
  const { load } = prefs;
  // `void` drops the result of `load`. React would otherwise take what the effect returns for its
  // cleanup function.
  useEffect(() => void load(), [load]);

  const flags = stickerFlags(post);
  const options = toStickerOptions(prefs);
  // A dark accent would hardly show on the usual ground of the preview, so the frame turns to a
  // muted one. The frame is outside the captured view, and its ground doesn't get into the
  // picture.
  const isForLightPhotos = mode === 'sticker' && isDarkAccent(options.accent ?? '');
  // One size serves the preview, the captured view and the pixels of the file, so the three keep
  // the same proportions.
  const size = mode === 'card' ? CARD : stickerDims(options, flags);

  const picture = useRef<View>(null);
  // The function itself is passed, so React calls it for the first render only. `capture` must
  // await the same promise that ShareCard resolves through `onDrawn`; a new signal on each render
  // would part the two.
  const [card] = useState(createSignal);
  const capture = async () => {
    // Somebody may press Share before the card has reported that it is drawn, and the capture then
    // waits for it. The sticker reports nothing, so nothing is awaited there.
    if (mode === 'card') await card.given;
    // Pixels must be whole numbers: a sticker of 300 by 200.5 units gives 1080 by 722, from 721.8.
    return captureView(picture.current!, {
      width: Math.round(size.w * DENSITY[mode]),
      height: Math.round(size.h * DENSITY[mode]),
      name: `kavel-run-${post.runDate}.png`,
    });
  };
  const { work, share, save, shareToInstagram } = usePictureActions({ capture, onClose });
  const isBusy = work !== null;

  // Cancel stays enabled during work, while the other buttons are disabled. `work` is 'sharing'
  // for both ways of sharing, so the Instagram button and the Share button change their labels
  // together.
  return (
    <TopLayer onRequestClose={onClose} label="Share as image">
      <Scrim color="photoScrim" onPress={onClose} />
      <Eased
        at={1}
        enters="quad"
        opacity={[0, 1]}
        style={[styles.layer, { paddingTop: insets.top + space.l, paddingBottom: insets.bottom + space.l }]}
      >
        <View style={isBusy && styles.still}>
          <Segmented label="Picture" options={MODES} value={mode} onChange={(next) => setMode(next)} />
        </View>
        <FittedView width={size.w + 2 * FRAME} height={size.h + 2 * FRAME}>
          <View style={[styles.frame, mode === 'sticker' && styles.dashed, isForLightPhotos && styles.light]}>
            {/* Only this is in the picture. Without `collapsable` the phone would have no such view. */}
            <View ref={picture} collapsable={false} style={{ width: size.w, height: size.h }}>
              {mode === 'card' ? (
                <ShareCard run={post} onDrawn={card.give} />
              ) : (
                <RouteSticker post={post} options={options} flags={flags} />
              )}
            </View>
          </View>
        </FittedView>
        {mode === 'sticker' && (
          <View style={isBusy && styles.still}>
            <StickerControls run={post} flags={flags} />
          </View>
        )}
        {isInstagramStoryShareAvailable() && (
          <Button
            label={work === 'sharing' ? 'Opening…' : 'Add to Instagram Story'}
            kind="tonal"
            icon="instagram"
            size="large"
            stretch
            disabled={isBusy}
            onPress={() => shareToInstagram(mode === 'sticker' ? 'sticker' : 'background')}
          />
        )}
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button label="Cancel" kind="quiet" size="large" stretch onPress={onClose} />
          </View>
          <View style={styles.button}>
            <Button
              label={work === 'saving' ? 'Saving…' : 'Save'}
              kind="quiet"
              size="large"
              stretch
              disabled={isBusy}
              onPress={save}
            />
          </View>
          <View style={styles.button}>
            <Button
              label={work === 'sharing' ? 'Preparing…' : 'Share'}
              size="large"
              stretch
              disabled={isBusy}
              onPress={share}
            />
          </View>
        </View>
      </Eased>
    </TopLayer>
  );
}

/**
 * With `box-none` the layer takes no touches itself: a press between its children reaches the
 * scrim, which closes the layer.
 */
const styles = StyleSheet.create({
  layer: {
    flex: 1,
    width: '100%',
    maxWidth: maxAppWidth,
    alignSelf: 'center',
    gap: space.l,
    paddingHorizontal: space.l,
    pointerEvents: 'box-none',
  },
  // The picture that is being taken stays as it is.
  still: { pointerEvents: 'none' },
  frame: { borderWidth: FRAME, borderColor: color.outline },
  // The screen behind would show through the picture.
  dashed: { borderStyle: 'dashed', borderColor: color.muted, backgroundColor: color.ground },
  light: { backgroundColor: color.muted },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
});
