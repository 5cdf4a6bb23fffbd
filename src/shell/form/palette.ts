import { color } from '../theme';

export const ACCENT = color.accent;
/** Descriptions on chosen cards. */
export const ACCENT_DIM = color.accentDim;
/** The fill of chosen cards. */
export const ACCENT_BG = color.accentGround;
/** The fill of chips, cards and segments that aren't chosen. */
export const BG = color.ground;
export const CARD = color.card;
export const BORDER = color.line;
/** Around a field at rest. */
export const OUTLINE = color.outline;
export const TEXT = color.text;
export const MUTED = color.muted;
export const DIM = color.faint;
