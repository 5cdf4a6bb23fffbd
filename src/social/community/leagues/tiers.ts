/*
 * Gives each league tier its rank, name, icon and colour. Callers hand in plain strings, so the
 * lookups first narrow them to a known tier and fall back where there is no entry: `nova` would be
 * named "Nova".
 */
import { tierColor } from '@/shell/theme';
import type { IconName } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import type { LeagueTier } from './records';

/** From the lowest to the highest. */
export const TIER_ORDER: readonly LeagueTier[] = ['dawn', 'ridge', 'summit', 'zenith', 'horizon'];

/**
 * The Record type demands an entry for every LeagueTier, so a new tier doesn't compile until it
 * has one; TIER_ORDER has no such check.
 */
export const TIER_META: Record<LeagueTier, { name: string; icon: IconName; color: Ink }> = {
  dawn: { name: 'Dawn', icon: 'weather-sunset-up', color: tierColor.dawn },
  ridge: { name: 'Ridge', icon: 'terrain', color: tierColor.ridge },
  summit: { name: 'Summit', icon: 'image-filter-hdr', color: tierColor.summit },
  zenith: { name: 'Zenith', icon: 'creation', color: tierColor.zenith },
  horizon: { name: 'Horizon', icon: 'weather-sunset', color: tierColor.horizon },
};

const isKnown = (tier: string): tier is LeagueTier => tier in TIER_META;

/** The server may know a tier that this version of the app doesn't. */
export const tierName = (tier: string): string =>
  isKnown(tier) ? TIER_META[tier].name : tier.charAt(0).toUpperCase() + tier.slice(1);

/**
 * An unknown tier still gets a usable ink, the accent.
 */
export const tierInk = (tier: string): Ink => (isKnown(tier) ? TIER_META[tier].color : 'accent');
