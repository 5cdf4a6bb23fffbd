import { useLayoutEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import { useInsets } from '@/shell/widgets/look/useInsets';

import { toggleFieldsCollapsed } from '../preferences';
import type { MetricField } from '../records';
import { usePlayer, usePlayerStore } from '../state';
import { WorkoutPlayerControls } from './controls';
import type { WorkoutPlayerControlsProps } from './controls.types';
import { controlsBottomPadding, type WorkoutPlayerControlsModel } from './model';
import { useControlsModel } from './useControlsModel';

export interface PlayerControlsProps {
  /** A press on a value, which opens its dialog. */
  onMetricPress(field: MetricField): void;
  /** What is typed into a value of the entry with this key. */
  onMetricChange(key: string, field: MetricField, text: string): void;
  /** The last exercise's "Done". */
  onFinish(): void;
}

type Handlers = Omit<WorkoutPlayerControlsProps, 'model' | 'visible' | 'bottomOffset' | 'bottomPadding' | 'style'>;

/** The same functions for the screen's whole life, so that the panel isn't drawn again for new ones. */
function useHandlers(props: PlayerControlsProps, { mode, controlKey }: WorkoutPlayerControlsModel): Handlers {
  const player = usePlayerStore();
  const newest = useRef(props);
  const typedKey = useRef('');
  useLayoutEffect(() => {
    newest.current = props;
    if (mode === 'draft') typedKey.current = controlKey;
  });
  const [handlers] = useState((): Handlers => {
    const { showNext, showPrevious, set } = player.getState();
    return {
      onMetricPress: (field) => newest.current.onMetricPress(field),
      // A native view may tell a typed value only when the next exercise shows already, whose values aren't typed.
      onMetricChange: (field, text) => newest.current.onMetricChange(typedKey.current, field, text),
      onToggleCollapsed: () => toggleFieldsCollapsed(player),
      // A value that is being typed belongs to the exercise that is left, so its field is left first.
      onPrevious() {
        Keyboard.dismiss();
        showPrevious();
      },
      onNext() {
        Keyboard.dismiss();
        const { currentIndex, entries } = player.getState();
        if (currentIndex < entries.length - 1) showNext();
        else newest.current.onFinish();
      },
      onLayout: ({ nativeEvent }) => set({ panelHeight: nativeEvent.layout.height }),
    };
  });
  return handlers;
}

/** The panel at the bottom. It takes everything else from the player's state. */
export function PlayerControls(props: PlayerControlsProps) {
  const model = useControlsModel();
  const handlers = useHandlers(props, model);
  const visible = usePlayer((player) => player.areControlsVisible);
  const isKeyboardShown = usePlayer((player) => player.isKeyboardShown);
  const insets = useInsets();
  return (
    <WorkoutPlayerControls
      {...handlers}
      model={model}
      visible={visible}
      bottomOffset={0}
      bottomPadding={controlsBottomPadding(model.collapsed, isKeyboardShown, insets.bottom)}
    />
  );
}
