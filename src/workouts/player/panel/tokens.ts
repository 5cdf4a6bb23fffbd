import { color, playerPanelColor } from '@/shell/theme';

/** How the controls panel looks, whoever draws it: a native view gets all of this with what it is to show. */
export const WORKOUT_PLAYER_CONTROLS_TOKENS = {
  colors: {
    background: color.ground,
    fieldBackground: color.card,
    fieldBorder: color.control,
    toggleBackground: playerPanelColor.tab,
    toggleBorder: playerPanelColor.tabLine,
    label: color.muted,
    text: color.text,
    muted: playerPanelColor.resting,
    accent: color.accent,
    accentText: color.onAccent,
  },
  dimensions: {
    expandedBaseHeight: 218,
    collapsedBaseHeight: 100,
    hiddenExtraOffset: 32,
    horizontalPadding: 16,
    topPadding: 14,
    baseBottomPadding: 12,
    panelTopRadius: 20,
    fieldRadius: 12,
    fieldGap: 8,
    fieldVerticalPadding: 8,
    fieldHorizontalPadding: 12,
    toggleWidth: 44,
    toggleHeight: 30,
    toggleRadius: 18,
  },
  typography: { labelSize: 9, valueSize: 20, navSize: 14, indexSize: 16 },
  animation: { durationMs: 180 },
} as const;
