import { AppText } from './AppText';
import type { FittedTextProps } from './FittedText.types';

/** One line that shrinks where it is too long for its place. */
export function FittedText({ minimumScale, ...text }: FittedTextProps) {
  return <AppText numberOfLines={1} adjustsFontSizeToFit minimumFontScale={minimumScale} {...text} />;
}
