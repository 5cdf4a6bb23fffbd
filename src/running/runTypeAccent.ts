import { runAccentColor } from '@/shell/theme';

/** Feed cards, routes and shared pictures. Lists have `RUN_TYPE_COLOR`. */
export const RUN_TYPE_ACCENT: Record<string, string> = runAccentColor;

export const runTypeAccent = (runType: string | null | undefined): string =>
  RUN_TYPE_ACCENT[runType ?? ''] ?? runAccentColor.easy;
