/*
 * Picks the one sheet that lies over the diary from the kind of `open` and hands it the data it
 * needs. No state is kept here: the owner holds the open sheet, and a sheet asks for its end
 * through onClose or for another sheet through onOpen.
 */
import type { LocalDate } from '@/core/localDate';
import { CalendarModal } from '@/shell/calendar/CalendarModal';

import { MealMenu, type MealMenuMode } from '../menu/MealMenu';
import type { Meal, MealSlot } from '../../records';
import type { BreakdownTarget } from '../nutrients';
import type { DiarySection } from '../sections';
import { ReorderSheet } from '../slots/ReorderSheet';
import { SlotEditor } from '../slots/SlotEditor';
import { BreakdownSheet } from './BreakdownSheet';
import { QuickAddSheet } from './QuickAddSheet';

/** What lies over the diary; one at a time. */
export type OpenSheet =
  | { kind: 'calendar' }
  | { kind: 'meal'; meal: Meal; mode?: MealMenuMode }
  | { kind: 'quickAdd'; mealType: string }
  | { kind: 'breakdown'; target: BreakdownTarget }
  | { kind: 'slot'; slot?: MealSlot }
  | { kind: 'reorder' };

export interface DiarySheetsProps {
  open: OpenSheet;
  day: LocalDate;
  dayLabel: string;
  meals: readonly Meal[];
  sections: readonly DiarySection[];
  /**
   * Replaces the open sheet; the slot editor uses it to go on to reordering.
   */
  onOpen(sheet: OpenSheet): void;
  onPickDay(day: LocalDate): void;
  onClose(): void;
}

export function DiarySheets({ open, day, dayLabel, meals, sections, onOpen, onPickDay, onClose }: DiarySheetsProps) {
  // The cases cover each kind of OpenSheet, so nothing has to be returned after them; a new kind
  // needs its case here.
  switch (open.kind) {
    case 'calendar':
      return <CalendarModal visible selected={day} onSelect={onPickDay} onClose={onClose} />;
    case 'meal':
      return <MealMenu meal={open.meal} initialMode={open.mode} onClose={onClose} />;
    case 'quickAdd':
      return <QuickAddSheet day={day} sections={sections} mealType={open.mealType} onClose={onClose} />;
    case 'breakdown':
      return <BreakdownSheet target={open.target} dayLabel={dayLabel} meals={meals} onClose={onClose} />;
    case 'slot': {
      // Order matters from two stored slots on. Of three sections with one slot among them the
      // count is 1, and the editor gets no onReorder.
      const canReorder = sections.filter(({ slot }) => slot).length > 1;
      // Without a slot the key to compare with is undefined, so meals that name a section aren't
      // handed over.
      return (
        <SlotEditor
          slot={open.slot}
          meals={meals.filter((meal) => meal.meal_type === open.slot?.key)}
          onReorder={canReorder ? () => onOpen({ kind: 'reorder' }) : undefined}
          onClose={onClose}
        />
      );
    }
    case 'reorder':
      return <ReorderSheet onClose={onClose} />;
  }
}
