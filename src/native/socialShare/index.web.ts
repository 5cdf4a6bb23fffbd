import type { MaybeSocialShare } from './types';

// A page can't hand a picture to one app of its choice.
export const socialShare: MaybeSocialShare = null;
