import { requireOptionalNativeModule } from 'expo';

import type { MaybeSocialShare, SocialShare } from './types';

/** The app's own module, which a build may lack. */
export const socialShare: MaybeSocialShare = requireOptionalNativeModule<SocialShare>('SocialShare');
