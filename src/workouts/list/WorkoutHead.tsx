/*
 * Draws the top of a workout's card from the workout and its exercise items, and hands presses
 * back through callbacks without touching a store. WorkoutHead stacks Title and People beside two
 * round controls; the title sits in the touchable that calls onPlay, while the names call
 * onOpenUser. WorkoutSketch builds its placeholder from Title, People and round as well, so a
 * change of height or size here alters both. mentionedByOf yields a name only where isOwner is
 * strictly false, so an unknown owner adds no line.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, shortDay } from '@/core/format';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { setCountOf } from '../logging/setRules';
import type { Workout, WorkoutExerciseItem } from '../records';
import { inferredWorkoutTitle } from './titles';

export interface WorkoutHeadProps {
  workout: Workout;
  /**
   * Title counts the sets from these alone, so an empty list shows no sets even where
   * workout.exerciseCount is above 0.
   */
  items: readonly WorkoutExerciseItem[];
  /** Who mentions somebody in it, where that has to be said. */
  mentionedBy?: string | null;
  /**
   * While true, a spinner of the button's size takes its place, so the menu button beside it
   * doesn't shift.
   */
  isCopying: boolean;
  /** What a screen reader calls the button that copies the workout. */
  copyLabel: string;
  /** The number of exercises is lit on the viewer's own list only. */
  isLit?: boolean;
  onPlay(): void;
  onCopy(): void;
  onOpenMenu(): void;
  onOpenUser(username: string): void;
}

/** On the viewer's own list, somebody else's workouts say whose they are. */
export const mentionedByOf = ({ isOwner, ownerUsername }: Workout) => (isOwner === false ? ownerUsername : null);

/** The upper part of every workout's card: what it is, who is mentioned in it, and what can be done with it. */
export function WorkoutHead(props: WorkoutHeadProps) {
  const { workout, items, isCopying, isLit, onOpenUser } = props;
  return (
    <View style={styles.head}>
      <View style={styles.texts}>
        <Touchable role="button" onPress={props.onPlay} style={styles.title}>
          <Title workout={workout} items={items} isLit={isLit} />
        </Touchable>
        <People workout={workout} mentionedBy={props.mentionedBy} onPress={onOpenUser} />
      </View>
      {isCopying ? (
        <View role="progressbar" aria-label="Copying workout" style={styles.disc}>
          <Spinner size={size.iconSmall} />
        </View>
      ) : (
        <IconButton {...round} icon="repeat" label={props.copyLabel} color="accent" onPress={props.onCopy} />
      )}
      <IconButton {...round} icon="dots-horizontal" label="Workout actions" onPress={props.onOpenMenu} />
    </View>
  );
}

/**
 * The number of exercises is workout.exerciseCount, or items.length where that is 0 or undefined.
 * With a count of 5 and two items of 3 and 4 sets, the line speaks of 5 exercises and 7 sets. An
 * empty date leaves its caption out.
 */
export function Title({ workout, items, isLit }: Pick<WorkoutHeadProps, 'workout' | 'items' | 'isLit'>) {
  const setTotal = items.reduce((total, item) => total + setCountOf(item), 0);
  const date = shortDay(workout.createdAt);
  return (
    <>
      <View style={styles.line}>
        <AppText type="head" numberOfLines={1} style={styles.name}>
          {inferredWorkoutTitle(workout, items)}
        </AppText>
        {date !== '' && (
          <AppText type="caption" color="muted" style={styles.date}>
            {date}
          </AppText>
        )}
      </View>
      <AppText type="small" color={isLit ? 'accent' : 'soft'}>
        {countOf(workout.exerciseCount || items.length, 'exercise')}
        {setTotal > 0 && (
          <AppText type="small" color="muted">
            {` · ${countOf(setTotal, 'set')}`}
          </AppText>
        )}
      </AppText>
    </>
  );
}

interface PeopleProps extends Pick<WorkoutHeadProps, 'workout' | 'mentionedBy'> {
  onPress(username: string): void;
}

export function People({ workout: { mentionedUsernames = [] }, mentionedBy, onPress }: PeopleProps) {
  // Serves both lines below; onPress gets the bare username, as the @ is only drawn.
  const name = (username: string) => (
    <AppText key={username} type="caption" color="soft" role="link" onPress={() => onPress(username)}>
      @{username}
    </AppText>
  );
  return (
    <>
      {mentionedUsernames.length > 0 && (
        <AppText type="caption" color="muted" style={styles.people}>
          {mentionedUsernames.map((username, index) => [index > 0 && ', ', name(username)])}
        </AppText>
      )}
      {mentionedBy && (
        <AppText type="caption" color="muted" style={styles.people}>
          mentioned by {name(mentionedBy)}
        </AppText>
      )}
    </>
  );
}

/**
 * Spread into both buttons and read by styles.disc, so it must be declared above styles, which
 * needs it as soon as the module loads. WorkoutSketch also keeps room for two controls of this
 * size.
 */
export const round = { round: true, size: 32, ground: 'control' } as const;

const styles = StyleSheet.create({
  // However long the title is, the buttons stay on the card.
  head: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', gap: space.s, padding: space.l, paddingBottom: space.m },
  texts: { flex: 1 },
  title: { minHeight: size.touch },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: space.s },
  name: { flexShrink: 1 },
  date: { flexShrink: 0 },
  people: { paddingVertical: space.xs },
  disc: {
    width: round.size,
    height: round.size,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
});
