import { memo } from 'react';

import type { LeagueStanding } from '../records';
import { zoneInk, type ZoneMark } from '../zones';
import { BoardRow } from './BoardRow';
import { ZoneLine } from './ZoneLine';

export interface StandingRowProps {
  standing: LeagueStanding;
  /** Only on the league's own board a place means moving up or down. */
  showsZone: boolean;
  /** A zone ends or begins above the row. */
  mark?: ZoneMark;
  onPress(username: string): void;
}

export const StandingRow = memo(function StandingRow({ standing, showsZone, mark, onPress }: StandingRowProps) {
  return (
    <>
      {mark && <ZoneLine zone={mark} />}
      <BoardRow
        athlete={standing}
        value={standing.xp}
        unit="XP"
        ink={showsZone ? zoneInk[standing.zone] : undefined}
        onPress={onPress}
      />
    </>
  );
});
