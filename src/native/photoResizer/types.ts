export interface PhotoLimits {
  /** In pixels; a smaller photo keeps its size. */
  longestSide: number;
  /** From 0 to 1. */
  quality: number;
}

export interface PhotoResizer {
  /** This build of the app can do it. */
  isAvailable(): boolean;
  /**
   * Saves a photo as a JPEG and gives its address. What a camera wrote beside the picture, such as the place where it was
   * taken, isn't in it. Rejects for what is no photo.
   */
  resize(uri: string, limits: PhotoLimits): Promise<string>;
}
