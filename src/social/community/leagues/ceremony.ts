/*
 * Turns last week's league result into the icon, texts and rows of the celebration overlay. The
 * outcome picks one of three forms, and the rows they have in common are built first. Whether the
 * overlay is visible and what happens when it closes is left to the caller.
 */
import { kilometres } from '@/core/format';
import type { CelebrationOverlayProps, CelebrationRow } from '@/shell/celebration/CelebrationOverlay';

import type { LeagueCeremony } from './records';
import { tierName } from './tiers';

/** How last week's result is celebrated. */
export function celebrationOf(ceremony: LeagueCeremony): Omit<CelebrationOverlayProps, 'visible' | 'onDone'> {
  const { outcome, rank, tier, newTier, xp, km, activeDays } = ceremony;
  // A week without distance has no such row. The formatter takes metres: 21.04 km goes in as 21040
  // and comes out as "21.0 km".
  const common: CelebrationRow[] = [
    ...(km > 0 ? [{ label: 'DISTANCE', value: kilometres(km * 1000, 1), icon: 'run' } as const] : []),
    { label: 'ACTIVE DAYS', value: `${activeDays}/7`, icon: 'calendar-check' },
  ];
  const rows: CelebrationRow[] = [{ label: 'WEEKLY XP', value: xp, icon: 'lightning-bolt' }, ...common];

  switch (outcome) {
    case 'promoted':
      return {
        icon: 'arrow-up-bold-circle',
        title: `Promoted to ${tierName(newTier)}!`,
        subtitle: `You finished #${rank} in ${tierName(tier)} last week`,
        rows,
        ctaLabel: "Let's climb!",
      };
    // The subtitle doesn't name the rank here, so a row does, in place of the XP.
    case 'demoted':
      return {
        icon: 'arrow-down-bold-circle',
        title: `Back to ${tierName(newTier)}`,
        subtitle: 'Leagues reward showing up — one activity a day gets you climbing again',
        rows: [{ label: 'LAST WEEK', value: `#${rank}`, icon: 'podium' }, ...common],
        ctaLabel: 'On it',
      };
    // Any outcome other than the two above lands here, for example "held".
    default:
      return {
        icon: 'shield-check',
        title: `Staying in ${tierName(tier)}`,
        subtitle: `You finished #${rank} last week`,
        rows,
        ctaLabel: 'New week, go!',
      };
  }
}
