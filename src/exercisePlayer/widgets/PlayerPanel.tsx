/*
 * Puts the button for adding to the last workout above the steps through the list; the caller
 * supplies the busy state and does the work behind each press.
 */
import { Button } from '@/shell/widgets/Button';

import { FilmSteps, type FilmStepsProps } from '@/exercises/film/FilmSteps';
import { FilmPanel } from '@/exercises/widgets/FilmPanel';

export interface PlayerPanelProps extends Omit<FilmStepsProps, 'isNextDone'> {
  isAdding: boolean;
  onAdd(): void;
}

/** Leads through the list, at the bottom over the film. */
export const PlayerPanel = ({ isAdding, onAdd, ...steps }: PlayerPanelProps) => (
  <FilmPanel>
    <Button label="Add to Last Workout" kind="quiet" icon="plus" stretch busy={isAdding} onPress={onAdd} />
    <FilmSteps {...steps} />
  </FilmPanel>
);
