import type { Ink } from '@/shell/widgets/look/ink';

import type { LeagueStanding, LeagueZone } from './records';

export type ZoneMark = Exclude<LeagueZone, 'safe'>;

export const zoneInk: Record<LeagueZone, Ink> = { promotion: 'good', safe: 'muted', demotion: 'bad' };

/** Above which places of the board a line stands: it ends the promotion zone, or begins the demotion zone. */
export function zoneBoundaries(standings: readonly Pick<LeagueStanding, 'zone'>[]): Map<number, ZoneMark> {
  const marks = new Map<number, ZoneMark>();
  standings.forEach(({ zone }, index) => {
    const before = standings[index - 1]?.zone;
    if (before === undefined || before === zone) return;
    if (zone === 'demotion') marks.set(index, 'demotion');
    else if (before === 'promotion') marks.set(index, 'promotion');
  });
  return marks;
}
