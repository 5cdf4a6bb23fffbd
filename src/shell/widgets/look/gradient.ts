import type { ViewStyle } from 'react-native';

/** A background that goes from one colour to the next, such as `to top, black, transparent`. */
export function gradient(colors: string): ViewStyle {
  const image = `linear-gradient(${colors})`;
  // By the phone's name for it and by the browser's.
  return { experimental_backgroundImage: image, backgroundImage: image } as ViewStyle;
}
