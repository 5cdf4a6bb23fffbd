/*
 * Shows a coach one day of appointments below a strip of days, and opens the sheets that book or
 * change them. `firstDay` moves the strip and `day` picks what is listed, each without the other.
 * Sessions from the store are grouped by day once, and both the counts on the strip and the list
 * read that map. For a day without sessions, the screen tells “none” from “not known” by whether
 * the recent and the earlier sessions have been answered.
 */
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { writeDay } from '@/core/format';
import { localDateOf } from '@/core/localDate';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { ensureAndroidNavigationBarVisible } from '@/shell/root/systemNavigationBar';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { useToday } from '@/shell/useToday';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Toast } from '@/shell/widgets/layers/Toast';

import { useCoachingStore } from '../../store';
import { RefusedEdits } from '../../widgets/RefusedEdits';
import { goBack } from '../goBack';
import { sessionsByDay } from '../sessionsByDay';
import { formatDateTime } from '../times';
import { useDay } from '../useDay';
import { useEarlierSessions } from '../useEarlierSessions';
import { DaySessions } from '../widgets/DaySessions';
import { DayStrip } from '../widgets/DayStrip';
import { ScheduleSheets, type OpenSheet } from '../widgets/ScheduleSheets';
import { WeekLine } from '../widgets/WeekLine';

/**
 * Both loads run side by side, and the promise resolves when both are done.
 */
const load = () => {
  const { loadCoachSessions, loadClients } = useCoachingStore.getState();
  return Promise.all([loadCoachSessions(), loadClients()]);
};

/**
 * Used when the screen is shown; pulling to refresh runs only `load`. The exercises are started
 * but not waited for.
 */
const loadShown = () => {
  ensureAndroidNavigationBarVisible();
  void useCoachingStore.getState().keepExercises();
  return load();
};

/** A coach's appointments, day by day. */
export function SessionsScreen() {
  const today = useToday();
  // Both days start from today and are separate states, so the week can be turned while the chosen
  // day stays listed.
  const [firstDay, setFirstDay] = useDay(today);
  const [day, setDay] = useDay(today);
  // `close` compares this by identity. `book` makes a new object each time, so a late close from
  // an older sheet does not match the one now open.
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  const [notice, setNotice] = useState<string | null>(null);
  const sessions = useCoachingStore((store) => store.coachSessions);
  const areRecentKnown = useCoachingStore((store) => store.known.coachSessions);
  // Takes both days, because either the strip or the chosen day may reach back beyond the recent
  // sessions.
  const earlier = useEarlierSessions(firstDay, day);
  // `&&` passes on the first falsy value as it is, so `false` for a failed load still reaches the
  // `=== false` test below. The earlier sessions count only once the recent ones are known.
  const isKnown = areRecentKnown && earlier.isKnown;
  const days = useMemo(() => sessionsByDay(sessions), [sessions]);
  const bottomSpace = useBottomSpace();
  useLoadWhenShown(loadShown);

  const chosen = days.get(day) ?? [];
  // ISO dates compare correctly as text. A past day is not proposed: with today 2027-05-05 and
  // 2027-05-03 chosen, `day` is undefined, for which `fieldsOf` falls back to tomorrow.
  const book = () => setSheet({ kind: 'form', day: day < today ? undefined : day });
  // A booking that comes through late leaves alone what was opened meanwhile.
  const close = () => setSheet((open) => (open === sheet ? null : open));
  // On the chosen day it can be seen.
  const tellWhere = (scheduledAt: string, what: string) => {
    // A session that stays on the chosen day needs no notice. One moved to March 2, 2099 gives
    // “Moved to Monday, Mar 2, 2099.”
    if (localDateOf(scheduledAt) !== day) setNotice(`${what} ${formatDateTime(scheduledAt).date}.`);
  };

  // The empty state and the unknown state exclude each other, and both need a day without
  // sessions, so sessions that are there stay visible even if a load fails. The retry repeats only
  // what is missing: the earlier sessions if the recent ones are known, otherwise the whole load.
  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Schedule"
        onBack={goBack}
        actions={
          <IconButton icon="plus" label="Book a session" color="accent" ground="accentGround" round onPress={book} />
        }
      >
        <WeekLine firstDay={firstDay} onChange={setFirstDay} />
        <DayStrip
          firstDay={firstDay}
          today={today}
          chosen={day}
          onChoose={setDay}
          countOf={(shown) => days.get(shown)?.length ?? 0}
        />
      </ScreenHeader>
      <ScrollView
        refreshControl={<RefreshControl onRefresh={load} />}
        contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
      >
        <RefusedEdits />
        <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.heading}>
          {writeDay(day, { weekday: 'short', month: 'short', day: 'numeric' })}
        </AppText>
        <DaySessions sessions={chosen} onOpen={setSheet} />
        {chosen.length === 0 && isKnown && (
          <EmptyState
            icon="calendar-blank-outline"
            title="No sessions scheduled"
            actions={[{ label: '+ Add Session', onPress: book }]}
          />
        )}
        {chosen.length === 0 && !isKnown && (
          <Unknown
            what="Your sessions"
            heights={[280, 280]}
            hasFailed={isKnown === false}
            onRetry={() => void (areRecentKnown ? earlier.load() : load())}
          />
        )}
      </ScrollView>
      {sheet && <ScheduleSheets sheet={sheet} onSaved={tellWhere} onClose={close} />}
      {notice && <Toast text={notice} onEnd={() => setNotice(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1, gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  heading: { marginTop: space.s, marginBottom: space.xs },
});
