/*
 * Asks at the end of a run whether to go on, save or discard, and how hard it felt. The card keeps
 * no state: figures and effort come in as props, and each answer goes straight out through a
 * callback. The distance decides its form, since a run that is too short can only be continued or
 * discarded.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatDuration, kilometres } from '@/core/format';
import { Chip } from '@/shell/form';
import { runTypeColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';

import { askToDiscard } from '../../unsaved/askToDiscard';
import { RunButton } from './RunButton';

/** A shorter run is no run yet. */
const LEAST_M = 100;
/**
 * Two rows of five. The first number of each, 1 or 6, also serves as its key.
 */
const efforts = [
  [1, 2, 3, 4, 5],
  [6, 7, 8, 9, 10],
];

export interface FinishCardProps {
  distanceM: number;
  elapsedS: number;
  isWalk?: boolean;
  /** What a run is told that is too short to be saved. */
  shortTitle?: string;
  /** What else is asked before a run is saved. */
  children?: ReactNode;
  /**
   * Null until something is chosen, and then no chip is selected. Saving doesn't wait for it.
   */
  effort: number | null;
  onRate(effort: number): void;
  /**
   * Also called when the card is closed by a tap outside it, so a stray tap never ends a run.
   */
  onGoOn(): void;
  onSave(): void;
  onDiscard(): void;
  /** For a run that can't be saved now: leaves it to later. Without reception nobody has to stay here. */
  onPutAside?(): void;
}

/** Asks whether the run is over. Meanwhile it goes on. */
export function FinishCard({
  distanceM,
  elapsedS,
  isWalk,
  effort,
  onRate,
  onGoOn,
  onSave,
  onDiscard,
  onPutAside,
  shortTitle = 'Less than 100 m tracked — discard this run?',
  children,
}: FinishCardProps) {
  // At 99.9 m a run is short, at exactly 100 m it can be saved. A short one loses the question
  // about effort, the `children` and the offer to save later, even if `onPutAside` is given.
  const isShort = distanceM < LEAST_M;
  const title = isShort ? shortTitle : `Finish: ${kilometres(distanceM)} in ${formatDuration(elapsedS)}?`;
  return (
    <CenterCard label="Finish" scrim="scrim" closesOutside onClose={onGoOn}>
      <View style={styles.card}>
        <AppText type="head" role="heading" align="center">
          {title}
        </AppText>
        {!isShort && (
          <>
            {children}
            <AppText color="soft" align="center">
              {'How hard did that feel?\n1 = easy stroll · 10 = all-out'}
            </AppText>
            <View role="group" aria-label="Effort" style={styles.efforts}>
              {efforts.map((row) => (
                <View key={row[0]} style={styles.row}>
                  {row.map((value) => (
                    <View key={value} style={styles.effort}>
                      <Chip label={String(value)} selected={value === effort} onPress={() => onRate(value)} />
                    </View>
                  ))}
                </View>
              ))}
            </View>
          </>
        )}
        <View style={styles.buttons}>
          <RunButton label="Keep going" onPress={onGoOn} />
          {isShort ? (
            <RunButton label="Discard" danger onPress={onDiscard} />
          ) : (
            <RunButton
              label={isWalk ? 'Save walk' : 'Save run'}
              lit={isWalk ? runTypeColor.walk : 'accent'}
              onPress={onSave}
            />
          )}
        </View>
        {!isShort && onPutAside && <Unsaved isWalk={isWalk} onPutAside={onPutAside} onDiscard={onDiscard} />}
      </View>
    </CenterCard>
  );
}

/**
 * Shown only for a run long enough to be saved. Discarding therefore goes through `askToDiscard`
 * here, whereas the button for a short run, whose title already asks the question, calls
 * `onDiscard` directly.
 */
function Unsaved({
  isWalk,
  onPutAside,
  onDiscard,
}: Required<Pick<FinishCardProps, 'onPutAside' | 'onDiscard'>> & Pick<FinishCardProps, 'isWalk'>) {
  // Used both in the sentence below and in the question before discarding.
  const run = isWalk ? 'walk' : 'run';
  return (
    <View>
      <AppText type="small" color="muted" align="center">
        {`No reception? Your ${run} can wait in your history, and is saved by itself as soon as it can be.`}
      </AppText>
      <View style={styles.unsaved}>
        <Button kind="text" label="Discard" onPress={() => askToDiscard(run, onDiscard)} />
        <Button kind="text" label="Save later" onPress={onPutAside} />
      </View>
    </View>
  );
}

/**
 * Each chip sits in a cell of equal width, so the numbers of both rows stand in line although "10"
 * is wider than "5".
 */
const styles = StyleSheet.create({
  card: { gap: space.l, paddingTop: space.s },
  efforts: { gap: space.m },
  row: { flexDirection: 'row' },
  effort: { flex: 1, alignItems: 'center' },
  buttons: { flexDirection: 'row', gap: space.m, marginTop: space.s },
  unsaved: { flexDirection: 'row', justifyContent: 'space-evenly' },
});
