import { act, fireEvent, render, screen } from '@testing-library/react';

import { useDialogStore } from '@/shell/dialog/appAlert';

import { entryOfItem } from '../records';
import { createPlayer, PlayerContext, type Player } from '../state';
import { hasNativeWorkoutPlayerControls, WorkoutPlayerControls } from './controls';
import type { WorkoutPlayerControlsProps } from './controls.types';
import { DrawnWorkoutPlayerControls } from './DrawnControls';
import { controlsModel } from './model';
import { createNativeWorkoutPlayerControls, type NativeControlsViewProps } from './NativeControls';
import { PlayerControls } from './PlayerControls';

const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Each text is the field's whole new content, not an added key. Without texts the field is only
 * focused, which also takes the focus from the one before.
 */
const type = (element: HTMLInputElement, ...texts: string[]) => {
  act(() => element.focus());
  for (const value of texts) fireEvent.change(element, { target: { value } });
};

const nothing = () => {};
const draft = { key: 'a', mode: 'draft', isCollapsed: false, index: 0, count: 2 } as const;
/**
 * Its callbacks do nothing, so a test replaces just those that it watches.
 */
const panel: WorkoutPlayerControlsProps = {
  model: controlsModel(
    { ...draft, sets: '-', reps: '-', weightKg: '-', restSec: '-' },
    { sets: 0, reps: 0, weightKg: 0, restSec: 60 },
  ),
  visible: true,
  bottomOffset: 0,
  bottomPadding: 12,
  onToggleCollapsed: nothing,
  onMetricPress: nothing,
  onMetricChange: nothing,
  onPrevious: nothing,
  onNext: nothing,
};

// The last column lists the texts that are expected for the weight, in order.
test.each([
  ['the drawn panel tells every change', DrawnWorkoutPlayerControls, ['1', '12', '12,5']],
  ['the registered one tells a value when its field is left', WorkoutPlayerControls, ['12,5']],
])('%s', (_, Panel, told) => {
  const onMetricChange = jest.fn();
  render(<Panel {...panel} onMetricChange={onMetricChange} />);
  // The letters are dropped and the comma stays, so "12,kg5" arrives as "12,5". Visiting SETS
  // without typing must tell nothing.
  type(field('WEIGHT / SET'), '1', '12', '12,kg5');
  act(() => field('WEIGHT / SET').blur());
  type(field('SETS'));
  act(() => field('SETS').blur());
  expect(onMetricChange.mock.calls).toEqual(told.map((text) => ['weightKg', text]));
});

// 1000 is above the limit of 100, so leaving the field opens a dialog instead of calling back.
test('a value that no server takes is not told, and the panel says why', () => {
  const onMetricChange = jest.fn();
  render(<WorkoutPlayerControls {...panel} onMetricChange={onMetricChange} />);
  type(field('SETS'), '1000');
  act(() => field('SETS').blur());
  expect(onMetricChange).not.toHaveBeenCalled();
  expect(useDialogStore.getState().config).toMatchObject({ title: 'SETS', message: 'Enter at most 100.' });
});

test('a view of the build wraps what it tells, and may leave things out', () => {
  // Set while rendering, which TypeScript can't see, hence the `!`.
  let view!: NativeControlsViewProps;
  const Native = createNativeWorkoutPlayerControls((props: NativeControlsViewProps) => {
    view = props;
    return null;
  });
  const onMetricChange = jest.fn();
  const onMetricPress = jest.fn();
  render(<Native {...panel} onMetricChange={onMetricChange} onMetricPress={onMetricPress} />);
  // Payloads come wrapped in `nativeEvent` or bare. The 9 arrives as "9", the bare one without a
  // value as an empty text, and the one without a field not at all.
  view.onMetricCommit?.({ nativeEvent: { field: 'reps', value: 9 } });
  view.onMetricCommit?.({ field: 'sets' });
  view.onMetricCommit?.({ nativeEvent: {} });
  view.onMetricPress?.({ nativeEvent: { field: 'reps' } });
  view.onMetricPress?.({});
  expect(onMetricChange.mock.calls).toEqual([
    ['reps', '9'],
    ['sets', ''],
  ]);
  expect(onMetricPress.mock.calls).toEqual([['reps']]);
  // The match is partial: `tokens` has to be there, whatever it contains.
  expect(JSON.parse(view.payloadJson)).toMatchObject({ model: panel.model, bottomPadding: 12, tokens: {} });
});

// No config, a lookup that throws and a missing lookup function all count as having no view; even
// an empty config counts as having one.
test('a build without the view, or without any, gets the drawn panel', () => {
  const fails = () => {
    throw new Error('No such module');
  };
  expect(hasNativeWorkoutPlayerControls('Module', { getViewConfig: () => null })).toBe(false);
  expect(hasNativeWorkoutPlayerControls('Module', { getViewConfig: fails })).toBe(false);
  expect(hasNativeWorkoutPlayerControls('Module', {})).toBe(false);
  expect(hasNativeWorkoutPlayerControls('Module', { getViewConfig: () => ({}) })).toBe(true);
});

describe('in the player', () => {
  let player: Player;
  let told: string[];
  const open = () => {
    // `told` is looked up at each call, so the callbacks write to the list that `beforeEach` has
    // just made.
    render(
      <PlayerContext value={player}>
        <PlayerControls
          onMetricPress={(name) => told.push(`press ${name}`)}
          onMetricChange={(key, name, text) => {
            // The text is also stored under the key that the panel gave, so a wrong key would show
            // in another entry's values.
            told.push(`${name} ${text}`);
            player.getState().editValues(key, { [name]: text });
          }}
          onFinish={() => told.push('finish')}
        />
      </PlayerContext>,
    );
  };

  // Every test starts on the draft, the second entry, after an exercise with 3 sets. The entries
  // have to be there before the panel is rendered.
  beforeEach(() => {
    told = [];
    player = createPlayer('12');
    player.getState().install([entryOfItem({ id: 7, sets: 3, exercise: { id: 5 } }, 0)]);
    player.getState().addDraft();
    open();
  });

  test('the fields stay while a draft becomes an exercise, with what is being typed', () => {
    type(field('SETS'), '3');
    type(field('REPS / SET'), '1');
    // The "1" is still uncommitted here, while "3" was told when the focus moved on. The same
    // field must survive the replacement, so that only the finished "12" is told.
    act(() => player.getState().replaceDraft(player.getState().currentEntry()!.key, { id: 55, name: 'Row' }));
    expect(document.activeElement).toBe(field('REPS / SET'));
    type(field('REPS / SET'), '12');
    act(() => field('REPS / SET').blur());
    expect(told).toEqual(['sets 3', 'reps 12']);
    expect([field('SETS').value, field('REPS / SET').value]).toEqual(['3', '12']);
  });

  test('the values of an exercise that waits for a connection can be typed whenever somebody comes back to it', () => {
    const { exerciseId, key } = player.getState().currentEntry()!;
    // The draft is replaced under its own exercise id, and its fields must still be typed ones
    // after stepping away and back.
    act(() => player.getState().replaceDraft(key, { id: exerciseId, name: 'Row' }));
    press('Previous exercise');
    press('Next exercise');
    type(field('SETS'), '4');
    act(() => field('SETS').blur());
    expect(told).toEqual(['sets 4']);
  });

  test('a value that is typed when the viewer goes on belongs to the exercise that is left', () => {
    type(field('SETS'), '4');
    // A simulated click moves no focus, so the value is told only because the handler dismisses
    // the keyboard before it steps back. The 4 goes to the draft and the first entry keeps its 3.
    press('Previous exercise');
    expect(player.getState().entries.map(({ sets }) => sets)).toEqual(['3', '4']);
    press('Next exercise');
    press('Finish workout');
    expect(told).toEqual(['sets 4', 'finish']);
  });

  test('so does one that the panel tells when the other exercise shows already', () => {
    type(field('SETS'), '4');
    // Going through the store skips that dismissal. The value is told late, and the key remembered
    // from the last draft still leads it to the right entry.
    act(() => player.getState().showPrevious());
    expect(player.getState().entries.map(({ sets }) => sets)).toEqual(['3', '4']);
  });
});
