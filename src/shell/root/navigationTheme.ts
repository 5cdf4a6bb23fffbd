import { DarkTheme } from 'expo-router';

import { color } from '../theme';

/** What the router draws by itself: the ground behind its screens. */
export const navigationTheme = {
  ...DarkTheme,
  colors: {
    background: color.ground,
    card: color.ground,
    border: color.line,
    text: color.text,
    primary: color.accent,
    notification: color.accent,
  },
};
