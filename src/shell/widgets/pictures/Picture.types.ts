import type { ImageSource } from 'expo-image';

export interface PictureSize {
  width: number;
  height: number;
}

export interface PictureProps {
  source: ImageSource & { uri: string };
  /** Whether it fills its place or shows whole. */
  fit: 'cover' | 'contain';
  isHidden?: boolean;
  /** It is one of many in a long page, and can wait until it comes near. */
  canWait?: boolean;
  /** In points; for one that is drawn larger than it is. */
  blurRadius?: number;
  onLoad?(size: PictureSize): void;
  onError?(): void;
}
