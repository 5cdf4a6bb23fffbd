/*
 * Keeps the look of the last sticker and turns it into options for drawing one. The colour is
 * stored as a key and looked up in the palette only when the options are made, so stored looks
 * follow a change of the palette.
 */
import { stickerColor } from '@/shell/theme';

import { createStoredSettings } from '@/running/storedSettings';
import { LINE_WEIGHTS, type StickerOptions } from './sticker';

/**
 * Required, so that a stored look has a value for each choice. accent is left out because colorKey
 * stands in for it.
 */
export interface StickerPrefs extends Required<Omit<StickerOptions, 'accent'>> {
  colorKey: string;
}

export interface StickerColor {
  key: string;
  /** Null is the colour of the run's type. */
  color: string | null;
}

export const STICKER_COLORS: readonly StickerColor[] = [
  { key: 'auto', color: null },
  ...(['lime', 'cyan', 'orange', 'purple', 'white', 'black'] as const).map((key) => ({
    key,
    color: stickerColor[key],
  })),
];

/** How the sticker was last styled: the next one begins like it. */
export const useStickerPrefsStore = createStoredSettings<StickerPrefs>({
  reason: 'How stickers look on this phone; nothing of the runs on them.',
  storageKey: 'stickerPrefs.v1',
  defaults: {
    colorKey: 'auto',
    showTime: true,
    showPace: true,
    showPr: true,
    lineWeight: 'standard',
    variant: 'route',
    layout: 'vertical',
    routeOnly: false,
  },
  // Each choice falls back by itself, so one unknown value doesn't cost the others. The show
  // switches and routeOnly pass through unchecked.
  mend: (stored) => ({
    ...stored,
    colorKey: STICKER_COLORS.some(({ key }) => key === stored.colorKey) ? stored.colorKey : 'auto',
    lineWeight: LINE_WEIGHTS.includes(stored.lineWeight) ? stored.lineWeight : 'standard',
    variant: stored.variant === 'splits' || stored.variant === 'elevation' ? stored.variant : 'route',
    layout: stored.layout === 'horizontal' ? 'horizontal' : 'vertical',
  }),
});

/**
 * colorKey is taken out of the look and becomes accent: null for auto, undefined for a key that
 * isn't in the palette. RouteSticker takes the run type's colour for both.
 */
export const toStickerOptions = ({ colorKey, ...look }: StickerPrefs): StickerOptions => ({
  ...look,
  accent: STICKER_COLORS.find(({ key }) => key === colorKey)?.color,
});
