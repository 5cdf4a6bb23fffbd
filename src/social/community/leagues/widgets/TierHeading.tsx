import { View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';

import type { LeagueBoard } from '../records';
import { tierInk, tierName } from '../tiers';

export interface TierHeadingProps {
  board: LeagueBoard;
  /** On the other boards it has no meaning. */
  showsSeat: boolean;
}

export function TierHeading({ board: { tier, me }, showsSeat }: TierHeadingProps) {
  const zone = me && me.zone !== 'safe' ? ` — ${me.zone} zone` : '';
  return (
    <View>
      <AppText type="title" color={tierInk(tier)} role="heading" aria-level={2}>
        {`${tierName(tier)} League`}
      </AppText>
      {/* It keeps its line on every board, so that the choice below stays where the finger is. */}
      <AppText type="small" color="soft">
        {showsSeat && me ? `You're #${me.rank}${zone}` : ' '}
      </AppText>
    </View>
  );
}
