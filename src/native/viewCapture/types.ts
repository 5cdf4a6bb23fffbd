import type { View } from 'react-native';

export interface PictureRequest {
  /** In pixels, whatever the screen has. */
  width: number;
  height: number;
  /** The file's name, with its ending. */
  name: string;
}

export interface CapturedPicture {
  /** Holds until the app ends, or until the next picture is taken. */
  uri: string;
  name: string;
}

/** Makes a PNG of what a view shows. Where the view has no ground, the picture is transparent. */
export type CaptureView = (view: View, request: PictureRequest) => Promise<CapturedPicture>;
