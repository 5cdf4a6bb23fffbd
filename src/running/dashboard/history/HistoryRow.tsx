/*
 * Draws one run of the history and offers to open, share or delete it. A press leads to the run's
 * page if it has one, and otherwise to a sheet of actions; a long press goes straight to the
 * question about deleting. Deletion runs through the store, whose `leaving` list dims the row for
 * as long as it holds the run's id. Afterwards the numbers that depend on the runs are fetched
 * again.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { reasonOf } from '@/core/api/apiError';
import { formatDuration, kilometres, shortDay } from '@/core/format';
import { rememberViewer } from '@/core/session/viewer';
import { appAlert } from '@/shell/dialog/appAlert';
import { color, disabledOpacity, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { ActionsSheet } from '@/shell/widgets/layers/ActionsSheet';
import { StillView } from '@/shell/widgets/press/StillView';
import { Touchable } from '@/shell/widgets/Touchable';

import { formatPace, RUN_TYPE_COLOR, RUN_TYPE_LABEL } from '../../format';
import { hasRunDetail, type Run } from '../../records';
import { useRunningStore } from '../../store';

/**
 * The row is memoized, so onShare should keep its identity between renders, or each row of a long
 * list draws again.
 */
export interface HistoryRowProps {
  run: Run;
  onShare(run: Run): void;
}

/**
 * Never rejects over a refused deletion: the error ends in a dialog and the fetches below follow
 * either way. That lets the caller drop the promise.
 */
async function deleteRun(id: string): Promise<void> {
  const { deleteRun: remove, fetchSummary, fetchPlan, fetchShoes } = useRunningStore.getState();
  // Taken before the wait, to compare with who is there after it. Somebody who logged in meanwhile
  // must not get the message about another's run.
  const isSameViewer = rememberViewer();
  try {
    await remove(id);
  } catch (error) {
    if (isSameViewer()) appAlert('Error', reasonOf(error, 'Could not delete the run.'));
  }
  // It may have been what made a session done, and its shoes have run less.
  await Promise.allSettled([fetchSummary(), fetchPlan(), fetchShoes()]);
}

/**
 * Rounds to one decimal, while the row's title has two: 5000 m reads "5.0 km" here and "5.00 km"
 * in the row.
 */
const askToDelete = ({ id, distance_m, date }: Run) =>
  appAlert('Delete run', `Remove the ${kilometres(distance_m, 1)} run on ${shortDay(date)}?`, [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Delete', style: 'destructive', onPress: () => void deleteRun(id) },
  ]);

/** One run of the list, which can hold hundreds. */
export const HistoryRow = memo(function HistoryRow({ run, onShare }: HistoryRowProps) {
  const router = useRouter();
  const hasDetail = hasRunDetail(run);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  // Serves as the row's first line and as the title of the action sheet, so the sheet says which
  // run it is about.
  const title = `${kilometres(run.distance_m)} · ${formatDuration(run.duration_s)}`;
  // Selects a yes or no and not the list itself, so when one run is leaving only its own row draws
  // again.
  const isLeaving = useRunningStore((store) => store.leaving.includes(run.id));
  // Without a heart rate, be it null or 0, the entry is null and the filter below drops it
  // together with its dot.
  const facts = [RUN_TYPE_LABEL[run.run_type], formatPace(run.pace_s_per_km), run.avg_hr ? `${run.avg_hr} bpm` : null];
  // A run that waits for a connection is faded and has a clock in place of the share button, but
  // it can still be deleted.
  return (
    <StillView isStill={isLeaving} aria-busy={isLeaving} style={[styles.row, isLeaving && styles.leaving]}>
      <Touchable
        role="button"
        onPress={() => {
          // Without this second way a run that has no page would answer a press with nothing.
          if (hasDetail) router.push({ pathname: '/running/run-detail', params: { id: run.id } });
          else setIsMenuOpen(true);
        }}
        onLongPress={() => askToDelete(run)}
        style={styles.run}
      >
        <View style={[styles.dot, { backgroundColor: RUN_TYPE_COLOR[run.run_type] ?? color.faint }]} />
        <View style={[styles.texts, run.isWaiting && styles.waiting]}>
          <AppText type="bodyStrong" numberOfLines={1}>
            {title}
          </AppText>
          {/* Where the line is too long, the date goes below as a whole, and its dot lies outside. */}
          <View style={styles.clip}>
            <View style={styles.facts}>
              {[facts.filter(Boolean).join(' · '), run.date].map((text) => (
                <View key={text} style={styles.fact}>
                  <AppText type="small" color="muted" align="center" style={styles.dotBefore}>
                    ·
                  </AppText>
                  <AppText type="small" color="muted">
                    {text}
                  </AppText>
                </View>
              ))}
            </View>
          </View>
          {!!run.notes && (
            <AppText type="small" color="soft" numberOfLines={1} style={styles.notes}>
              {run.notes}
            </AppText>
          )}
        </View>
        {hasDetail && <Icon name="map-outline" size={size.iconMedium} color="muted" />}
      </Touchable>
      {run.isWaiting ? (
        <View role="img" aria-label="Waits for a connection" style={styles.clock}>
          <Icon name="clock-outline" size={size.iconMedium} color="soft" />
        </View>
      ) : (
        <IconButton
          icon="share-variant-outline"
          label="Share run"
          size={size.iconMedium}
          onPress={() => onShare(run)}
        />
      )}
      {isMenuOpen && (
        <ActionsSheet
          title={title}
          onClose={() => setIsMenuOpen(false)}
          actions={[
            {
              label: 'Share run',
              icon: 'share-variant-outline',
              disabled: run.isWaiting,
              // The same handler as the button in the row. It is disabled while the run waits, to
              // match the clock that replaces that button.
              onPress: () => onShare(run),
            },
            { label: 'Delete run', icon: 'delete-outline', isDangerous: true, onPress: () => askToDelete(run) },
          ]}
        />
      )}
    </StillView>
  );
});

/**
 * The negative margin of `facts` has to equal the width of `dotBefore`. Each fact begins with a
 * dot, and the one that starts a line falls into that margin, where `clip` cuts it off; a fact
 * further along the line keeps its dot as a separator.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: space.s,
    paddingRight: space.xs,
    ...surface.card,
  },
  leaving: { opacity: disabledOpacity },
  waiting: { opacity: 0.6 },
  clock: { width: size.touch, alignItems: 'center' },
  run: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 64,
    paddingVertical: space.m,
    paddingLeft: space.l,
    borderRadius: radius.card,
  },
  dot: { width: 10, height: 10, borderRadius: radius.pill },
  texts: { flex: 1, gap: 2 },
  clip: { overflow: 'hidden' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', marginLeft: -space.m },
  fact: { flexDirection: 'row' },
  dotBefore: { width: space.m },
  notes: { fontStyle: 'italic' },
});
