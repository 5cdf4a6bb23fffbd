import type { AppTextProps } from './AppText';

export interface FittedTextProps extends AppTextProps {
  /** How small the text may get, as a part of its size. What is still too long is cut at its end. */
  minimumScale: number;
}
