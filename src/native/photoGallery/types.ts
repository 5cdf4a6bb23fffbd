export interface PhotoGallery {
  /** Asks the person where the phone wants that; false when they refuse. */
  requestWrite(): Promise<boolean>;
  save(picture: { uri: string; name: string }): Promise<void>;
}
