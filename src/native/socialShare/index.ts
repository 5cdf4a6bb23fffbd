import { hasNativeHalf } from '../libraries';
import type { MaybeSocialShare } from './types';

export const socialShare: MaybeSocialShare = hasNativeHalf('RNShare')
  ? {
      async shareSingle({ target, ...picture }) {
        const { default: Share, Social } = await import('react-native-share');
        return Share.shareSingle({ ...picture, social: Social.InstagramStories });
      },
    }
  : null;
