/** A picture for the composer of another app. */
export interface SocialShareRequest {
  target: 'instagramStories';
  /** Under which the other app knows ours. */
  appId: string;
  /** A file's address. Lies on the story, on a ground that runs from one colour to the other. */
  stickerImage?: string;
  backgroundTopColor?: string;
  backgroundBottomColor?: string;
  /** A file's address. Fills the story. */
  backgroundImage?: string;
}

export interface SocialShare {
  /** Rejects when the other app is missing or refuses. */
  shareSingle(request: SocialShareRequest): Promise<unknown>;
}

/** Null where the phone has none. */
export type MaybeSocialShare = SocialShare | null;
