import { socialShare } from '@/native/socialShare';
import { color } from '@/shell/theme';

/** Instagram refuses pictures from apps that Meta doesn't know. */
const META_APP_ID = process.env.EXPO_PUBLIC_META_APP_ID ?? '';

export const isInstagramStoryShareAvailable = (): boolean => socialShare !== null && META_APP_ID !== '';

/** Opens the story composer with a PNG, to lay over a photo or as the whole story. False when it didn't open. */
export async function shareToInstagramStory(path: string, mode: 'sticker' | 'background'): Promise<boolean> {
  if (!socialShare) return false;
  const image = path.startsWith('file://') ? path : `file://${path}`;
  const role =
    mode === 'sticker'
      ? { stickerImage: image, backgroundTopColor: color.raised, backgroundBottomColor: color.ground }
      : { backgroundImage: image };
  try {
    await socialShare.shareSingle({ target: 'instagramStories', appId: META_APP_ID, ...role });
    return true;
  } catch {
    return false;
  }
}
