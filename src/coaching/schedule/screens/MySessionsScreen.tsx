/*
 * Shows a client's sessions as one list that can grow into the past. The store keeps the current
 * sessions and the earlier ones apart; `withEarlier` joins them, `sessionRows` puts them in order
 * under headings, and `draw` picks the widget for a row. Reaching the end asks for earlier
 * sessions until they have come once. Which rows are open is known to this screen alone.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { GrowingList } from '@/shell/lists/GrowingList';
import { useLoadMore } from '@/shell/lists/useLoadMore';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { useCoachingStore } from '../../store';
import { NoTrainerYet } from '../../widgets/NoTrainerYet';
import { NextSessionBanner } from '../attending/NextSessionBanner';
import { SessionRow } from '../attending/SessionRow';
import { mayHaveEarlier, sessionRows, withEarlier, type SessionListRow } from '../attending/sessionRows';
import { goBack } from '../goBack';

/**
 * Defined outside the component, so it stays the same function from render to render and reads the
 * store when called.
 */
const load = () => useCoachingStore.getState().loadMySessions();

const loadEarlier = () => useCoachingStore.getState().loadEarlierSessions();

/** A client's appointments with their coaches. */
export function MySessionsScreen() {
  const sessions = useCoachingStore((store) => store.mySessions);
  // Keeps an empty answer apart from none at all; `false` stands for a failed load.
  const isKnown = useCoachingStore((store) => store.known.mySessions);
  // Null until earlier sessions were loaded. An empty list counts as loaded, so the end of the
  // list does not ask again.
  const earlier = useCoachingStore((store) => store.earlierSessions);
  // Opening a row renders the screen again but leaves both lists as they were, so nothing is
  // sorted anew.
  const rows = useMemo(() => sessionRows(withEarlier(sessions, earlier)), [sessions, earlier]);
  // Ids and not positions, so a row stays open when a refresh moves it.
  const [openIds, setOpenIds] = useState<readonly string[]>([]);
  // `onEndReached` is taken out of the rest because it is passed on only under a condition.
  const { onEndReached, ...more } = useLoadMore(loadEarlier, 'Failed to load earlier sessions');
  useLoadWhenShown(load);

  const toggle = (id: string) =>
    setOpenIds((open) => (open.includes(id) ? open.filter((other) => other !== id) : [...open, id]));
  // The key of a session row is the session's id, which is why it can be looked up in `openIds`.
  const draw = (row: SessionListRow) => {
    switch (row.kind) {
      case 'heading':
        return (
          <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.heading}>
            {row.title}
          </AppText>
        );
      case 'next':
        return <NextSessionBanner session={row.session} isMain={row.isMain} />;
      case 'session':
        return (
          <SessionRow
            session={row.session}
            canJoin={row.canJoin}
            isMain={row.isMain}
            isOpen={openIds.includes(row.key)}
            onToggle={() => toggle(row.key)}
          />
        );
    }
  };

  // `openIds` is not part of `data`, so it goes in as `extraData` to have rows drawn again after a
  // toggle. The end of the list loads only while `earlier` is null and the past sessions number
  // exactly `LATEST_PAST`; fewer mean that there is nothing older to fetch. An empty list says “No
  // sessions” only after an answer, and otherwise offers a retry.
  return (
    <View style={styles.screen}>
      <ScreenHeader title="My Appointments" onBack={goBack} backLabel="Coaching" />
      <GrowingList
        data={rows}
        extraData={openIds}
        keyExtractor={({ key }) => key}
        getItemType={({ kind }) => kind}
        renderItem={({ item }) => <View style={styles.row}>{draw(item)}</View>}
        onRefresh={load}
        {...more}
        onEndReached={earlier || !mayHaveEarlier(sessions) ? undefined : onEndReached}
        contentContainerStyle={styles.content}
        ListEmptyComponent={
          isKnown ? (
            <NoTrainerYet
              icon="calendar-blank-outline"
              title="No sessions scheduled yet"
              message="Your trainer will book sessions once you're connected"
            />
          ) : (
            <Unknown
              what="Your sessions"
              heights={[280, 120, 120]}
              hasFailed={isKnown === false}
              onRetry={() => void load()}
            />
          )
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { paddingTop: space.s, paddingHorizontal: space.l },
  row: { paddingBottom: space.s },
  heading: { marginTop: space.m },
});
