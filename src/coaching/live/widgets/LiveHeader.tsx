/*
 * Draws the header above the exercises from the session it is given: the other person's name, the
 * booked time, a status chip and the progress. The status decides what joins them, as the clock
 * and the coach's button for adding exercises belong to a live session only. The one thing that
 * moves by itself is the clock, in `ElapsedTime`, so its ticks needn't draw the whole header
 * again.
 */
import { StyleSheet, View } from 'react-native';

import { dayAndTime } from '@/core/format';
import { color, radius, sessionColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { HeaderFade } from '@/shell/widgets/look/HeaderFade';
import { IconButton } from '@/shell/widgets/IconButton';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { goBack } from '../../schedule/goBack';
import type { LiveSession } from '../../sessionRecords';
import { ElapsedTime } from './ElapsedTime';

interface LiveHeaderProps {
  /**
   * The role in it decides whose name is shown: the coach sees the client's, and anybody else the
   * coach's.
   */
  session: LiveSession;
  /** What becomes of an upcoming session is about to be said. */
  isOpening: boolean;
  onAddExercise(): void;
}

/** Whom the session is with, how long it has been going on, and how much of it is done. */
export function LiveHeader({ session, isOpening, onAddExercise }: LiveHeaderProps) {
  const { viewerRole, status, startedAt, exercises } = session;
  const insets = useInsets();
  const isCoach = viewerRole === 'coach';
  const isLive = status === 'live';
  // Counts whole exercises, not sets: with 1 of 4 completed the bar stands at 0.25, however many
  // sets of the others are done. Without exercises the bar is left out, which also avoids dividing
  // 0 by 0.
  const done = exercises.filter((exercise) => exercise.isCompleted).length;
  return (
    // Two lines are higher than a title, and have to stay clear of the shell's `SyncingTag`.
    <View style={[styles.header, { paddingTop: insets.top + space.l }]}>
      <View style={styles.row}>
        <IconButton icon="arrow-left" label="Back" color="text" onPress={goBack} />
        <View style={styles.texts}>
          <AppText type="head" role="heading" numberOfLines={1}>
            @{isCoach ? session.clientUsername : session.coachUsername}
          </AppText>
          <AppText type="caption" color="muted" numberOfLines={1}>
            {dayAndTime(session.scheduledAt)}
          </AppText>
        </View>
        {isLive && startedAt && <ElapsedTime startedAt={startedAt} />}
        {isCoach && isLive && <IconButton icon="plus" label="Add exercise" round onPress={onAddExercise} />}
        {!(isOpening && status === 'upcoming') && <StatusChip status={status} />}
      </View>
      {exercises.length > 0 && (
        <View style={styles.progress}>
          <ProgressBar value={done / exercises.length} label="Exercises done" />
        </View>
      )}
      <HeaderFade />
    </View>
  );
}

/**
 * Partial, so that a lookup may come back undefined and the type makes the chip deal with it. Only
 * the statuses with a label and colour of their own are listed.
 */
const chips: Partial<Record<string, { label: string; ground: Ink }>> = {
  live: { label: 'Live', ground: sessionColor.live },
  completed: { label: 'Done', ground: sessionColor.completed },
};

function StatusChip({ status }: { status: string }) {
  // Undefined for a status that isn't listed, such as "upcoming": the chip then shows the status
  // as it is, in soft text on the control ground.
  const chip = chips[status];
  return (
    <View style={[styles.chip, { backgroundColor: inkValue(chip?.ground ?? 'control') }]}>
      {status === 'live' && <View style={styles.dot} />}
      <AppText type="actionSmall" color={chip ? 'onAccent' : 'soft'}>
        {chip?.label ?? status}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  // Above the exercises, which scroll under its lower edge.
  header: { zIndex: 1, gap: space.m },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingLeft: space.s, paddingRight: space.l },
  texts: { flex: 1 },
  progress: { paddingHorizontal: space.l },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 24,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  dot: { width: 6, height: 6, borderRadius: radius.pill, backgroundColor: color.onDanger },
});
