export interface PhotoLimits {
  /** In pixels; a smaller photo keeps its size. */
  longestSide: number;
  /** From 0 to 1. */
  quality: number;
  /** Leaves its middle, where the system couldn't ask which part is meant. */
  square?: boolean;
}

export interface ResizedPhoto {
  uri: string;
  width: number;
  height: number;
}

export interface PhotoResizer {
  /** This build of the app can do it. */
  isAvailable(): boolean;
  /**
   * Saves a photo as an upright JPEG; of a moving one, its first picture. What a camera wrote beside the picture, such as
   * the place where it was taken, isn't in it. Rejects for what is no photo.
   */
  resize(uri: string, limits: PhotoLimits): Promise<ResizedPhoto>;
}
