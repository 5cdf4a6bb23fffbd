/*
 * Shows the viewer's league as a card that links to the boards, and mounts the level celebration
 * beside it. The card loads the board through the store when it is shown and then draws whatever
 * the store holds, so a board loaded elsewhere appears here too. A local flag tells "not answered
 * yet" from "could not be loaded", since the store's board is null in both cases.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { size, space, surface } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { Tag } from '@/shell/widgets/signs/Tag';
import { Touchable } from '@/shell/widgets/Touchable';

import type { LeagueBoard } from '../records';
import { useLeagueStore } from '../store';
import { tierInk, tierName } from '../tiers';
import { zoneInk } from '../zones';
import { LevelUp } from './LevelUp';

/** Where the viewer stands this week, and the way to the boards. */
export function LeagueCard() {
  const router = useRouter();
  const board = useLeagueStore((store) => store.board);
  const loadBoard = useLeagueStore((store) => store.loadBoard);
  // Turns true after the first load has ended, whether it brought a board or not, and stays true
  // while the card is mounted.
  const [hasAsked, setHasAsked] = useState(false);
  // `loadBoard` catches its own failures, so `then` runs after a failed load as well; without that
  // the skeleton would stay for good. `useCallback` keeps the function the same between renders
  // for the hook that receives it.
  const load = useCallback(() => void loadBoard().then(() => setHasAsked(true)), [loadBoard]);
  useLoadWhenShown(load);

  // Exactly one of four bodies shows: the seat, the skeleton before the first load has ended, the
  // failure text after it, or the invitation for a viewer whose board has no `me`. A failed reload
  // keeps the old board in the store, so the seat stays.
  return (
    <>
      <Touchable role="link" onPress={() => router.push('/leagues')} style={styles.card}>
        <View style={styles.row}>
          <Icon name="trophy-outline" size={size.iconMedium} color={board ? tierInk(board.tier) : 'accent'} />
          <AppText type="over" color="soft" numberOfLines={1} style={styles.title}>
            {`${board ? tierName(board.tier) : 'Weekly'} league`.toUpperCase()}
          </AppText>
          <LevelChip level={board?.level.level} size="medium" />
        </View>
        {board?.me && <Seat me={board.me} leagueSize={board.standings.length} />}
        {!board && !hasAsked && <ExpectedSeat />}
        {!board && hasAsked && <AppText color="soft">Your league can't be loaded</AppText>}
        {board && !board.me && <AppText color="soft">Any activity this week seats you in a league</AppText>}
      </Touchable>
      <LevelUp level={board?.level.level} />
    </>
  );
}

/**
 * The size of the league is the number of standings on the board: rank 4 among 30 reads "#4  of
 * 30". A safe zone gets no tag, because only the other zones mean a move.
 */
function Seat({ me, leagueSize }: { me: NonNullable<LeagueBoard['me']>; leagueSize: number }) {
  return (
    <View>
      <View style={styles.row}>
        <AppText type="figureL" style={styles.title}>
          {`#${me.rank}`}
          <AppText color="soft">{`  of ${leagueSize}`}</AppText>
        </AppText>
        {me.zone !== 'safe' && <Tag label={`${me.zone} zone`.toUpperCase()} color={zoneInk[me.zone]} />}
      </View>
      <AppText type="small" color="soft">{`${me.xp} XP this week · rest days don't cost you`}</AppText>
    </View>
  );
}

/** As high as a seat. Until the answer comes, nobody is told that they have none. */
const ExpectedSeat = () => (
  <SkeletonPulse style={styles.expected}>
    <SkeletonBlock width="30%" height={34} />
    <SkeletonBlock width="70%" height={12} />
  </SkeletonPulse>
);

/**
 * The skeleton's fixed 62 holds its blocks of 34 and 12 and spreads the remaining 16 evenly around
 * them.
 */
const styles = StyleSheet.create({
  card: { ...surface.card, gap: space.m, padding: space.l },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  expected: { height: 62, justifyContent: 'space-evenly' },
});
