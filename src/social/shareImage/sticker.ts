import { PR_KIND_LABEL } from '@/running/format';
import type { SharedRun } from './records';

export const LINE_WEIGHTS = ['thin', 'standard', 'bold'] as const;
export type LineWeight = (typeof LINE_WEIGHTS)[number];

export interface StickerOptions {
  /** Without it the sticker has the colour of the run's type. */
  accent?: string | null;
  showTime?: boolean;
  showPace?: boolean;
  showPr?: boolean;
  lineWeight?: LineWeight;
  /** Which graphic to draw; the route stands in for one that the run has no data for. */
  variant?: 'route' | 'splits' | 'elevation';
  layout?: 'vertical' | 'horizontal';
  /** Leaves the graphic and the brand. */
  routeOnly?: boolean;
}

/** What a run has to draw. Work it out once, so that the sticker fits into its frame. */
export interface StickerFlags {
  hasRoute: boolean;
  hasSplits: boolean;
  hasElev: boolean;
}

export const stickerFlags = ({ route, splits, elevationProfile }: SharedRun): StickerFlags => ({
  hasRoute: (route?.length ?? 0) > 1,
  hasSplits: (splits?.length ?? 0) > 1,
  hasElev: (elevationProfile?.length ?? 0) > 1,
});

export type Graphic = NonNullable<StickerOptions['variant']>;

export function graphicOf({ variant }: StickerOptions, { hasRoute, hasSplits, hasElev }: StickerFlags): Graphic | null {
  if (variant === 'splits' && hasSplits) return 'splits';
  if (variant === 'elevation' && hasElev) return 'elevation';
  return hasRoute ? 'route' : null;
}

export type StickerForm = 'vertical' | 'wide' | 'graphicOnly';

export function formOf(options: StickerOptions, flags: StickerFlags): StickerForm {
  if (!graphicOf(options, flags)) return 'vertical';
  if (options.routeOnly) return 'graphicOnly';
  return options.layout === 'horizontal' ? 'wide' : 'vertical';
}

export const STICKER_W = 300;
export const STICKER_H = 400;
const dims: Record<StickerForm, { w: number; h: number }> = {
  vertical: { w: STICKER_W, h: STICKER_H },
  wide: { w: 340, h: 150 },
  graphicOnly: { w: 300, h: 300 },
};
export const stickerDims = (options: StickerOptions, flags: StickerFlags) => dims[formOf(options, flags)];

const DARKEST_ON_PHOTOS = 80;

/** Dark lines need a light halo. */
export function isDarkAccent(color: string): boolean {
  const channels = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color)?.slice(1);
  if (!channels) return false;
  const [red, green, blue] = channels.map((channel) => parseInt(channel, 16)) as [number, number, number];
  return 0.299 * red + 0.587 * green + 0.114 * blue < DARKEST_ON_PHOTOS;
}

export const recordsText = ({ prKinds }: Pick<SharedRun, 'prKinds'>): string =>
  (prKinds ?? []).map((kind) => (PR_KIND_LABEL as Record<string, string>)[kind] ?? kind).join(' · ');
