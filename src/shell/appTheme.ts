// The package's own entry would bring every widget of the toolkit into the first load.
import { MD3DarkTheme } from 'react-native-paper/lib/module/styles/themes/v3/DarkTheme';

import { color, depthColor } from './theme';

export { navigationTheme } from './navigationTheme';

export const ACCENT = color.accent;

/** The toolkit's dark theme in our colours. */
export const AppTheme = {
  ...MD3DarkTheme,
  colors: {
    ...MD3DarkTheme.colors,
    primary: ACCENT,
    onPrimary: color.onAccent,
    secondary: color.accentPressed,
    background: color.ground,
    surface: color.raised,
    surfaceVariant: color.control,
    onBackground: color.text,
    onSurface: color.text,
    onSurfaceVariant: color.soft,
    outline: color.outline,
    elevation: depthColor,
  },
};
