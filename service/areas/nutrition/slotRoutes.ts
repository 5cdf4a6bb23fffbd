/*
 * Lists, adds, changes and deletes the diary sections of a person. Until the first change there is
 * no row for them, and slotsOf gives the shared usual sections; saveSlots then writes the whole
 * list to a row of their own. Meals refer to a section by its key, so a change of name leaves the
 * key alone, and a deletion records the last name under it.
 */
import type { Area } from '../../area';
import type { Data } from '../../data';
import { changes, number, optional, record, text, title } from '../../input';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

/** A section of the diary. */
interface Slot {
  /** What its meals name as their `mealType`. It stays when the section gets another name. */
  key: string;
  name: string;
  icon: string;
  sortOrder: number;
}

/** All sections of somebody who has changed the usual ones. */
interface Sections {
  id: string;
  personId: number;
  slots: Slot[];
  /** By their keys, the names of deleted ones: meals that were logged there still show under them. */
  formerNames?: Record<string, string>;
}

const sections = defineTable<Sections>('diarySections', String);

const USUAL_SLOTS: readonly Slot[] = [
  { key: 'breakfast', name: 'Breakfast', icon: 'coffee', sortOrder: 0 },
  { key: 'lunch', name: 'Lunch', icon: 'food', sortOrder: 1 },
  { key: 'dinner', name: 'Dinner', icon: 'silverware-fork-knife', sortOrder: 2 },
  { key: 'snack', name: 'Snacks', icon: 'food-apple', sortOrder: 3 },
];

const icon = text({ max: 100 });
const readSlot = record({ name: title, icon: optional(icon, '') });
const readChanges = changes({ name: title, icon, sort_order: number({ min: 0, max: 10_000, whole: true }) });

const rowOf = (data: Data, personId: number) => data.table(sections).find((one) => one.personId === personId);

/**
 * Only a missing row leads to the usual sections: who has deleted every one of theirs has an empty
 * list, and keeps it.
 */
const slotsOf = (data: Data, personId: number): readonly Slot[] => rowOf(data, personId)?.slots ?? USUAL_SLOTS;

function saveSlots(data: Data, personId: number, slots: Slot[]): void {
  const known = rowOf(data, personId);
  if (known) data.table(sections).update(known.id, { slots });
  else data.table(sections).insert({ personId, slots });
}

export const formerSections = (data: Data, personId: number): Readonly<Record<string, string>> =>
  rowOf(data, personId)?.formerNames ?? {};

/** From the name, so that a section that is made again after a mistake finds its meals. */
function freeKey(name: string, slots: readonly Slot[]): string {
  // "Pre-Workout" becomes pre_workout. A name without any letter or digit becomes section.
  const plain =
    name
      .toLowerCase()
      .match(/[\p{L}\p{N}]+/gu)
      ?.join('_') ?? 'section';
  const isTaken = (key: string) => slots.some((slot) => slot.key === key);
  let key = plain;
  // The first repetition gets a 2: beside the usual snack, a new "Snack" becomes snack_2, and the
  // next one snack_3.
  for (let number = 2; isTaken(key); number++) key = `${plain}_${number}`;
  return key;
}

export function addSlot(data: Data, personId: number, { icon: iconName, name }: Pick<Slot, 'icon' | 'name'>): Slot {
  const slots = slotsOf(data, personId);
  // One past the highest in use, so 4 after the usual sections. The -1 makes it 0 for an empty
  // list.
  const sortOrder = Math.max(-1, ...slots.map((one) => one.sortOrder)) + 1;
  const slot = { key: freeKey(name, slots), name, icon: iconName, sortOrder };
  saveSlots(data, personId, [...slots, slot]);
  return slot;
}

const slotRecord = (slot: Slot) => ({ id: slot.key, ...slot });

type ById = { Params: { id: string } };

export const area: Area = {
  routes(app, { data }) {
    const slotWith = (personId: number, key: string) => {
      const slot = slotsOf(data, personId).find((one) => one.key === key);
      if (!slot) throw new Refusal(404, 'This section does not exist any more.');
      return slot;
    };

    // The sorting works on a copy, because the list can be the shared USUAL_SLOTS.
    app.get('/api/nutrition/slots/', ({ viewer }) =>
      slotsOf(data, viewer.id)
        .toSorted((a, b) => a.sortOrder - b.sortOrder)
        .map(slotRecord),
    );

    app.post('/api/nutrition/slots/', ({ body, viewer }, reply) => {
      reply.code(201);
      return slotRecord(addSlot(data, viewer.id, readSlot(body)));
    });

    app.patch<ById>('/api/nutrition/slots/:id/', ({ body, params, viewer }) => {
      const slot = slotWith(viewer.id, params.id);
      const { sort_order: sortOrder = slot.sortOrder, ...named } = readChanges(body);
      const changed = { ...slot, ...named, sortOrder };
      // This still holds the section itself; the map below puts the changed one in its place,
      // found by the key.
      const others = slotsOf(data, viewer.id);
      saveSlots(
        data,
        viewer.id,
        others.map((one) => (one.key === slot.key ? changed : one)),
      );
      return slotRecord(changed);
    });

    // Its meals stay: the diary goes on showing them under its name.
    app.delete<ById>('/api/nutrition/slots/:id/', ({ params, viewer }, reply) => {
      const { key, name } = slotWith(viewer.id, params.id);
      saveSlots(
        data,
        viewer.id,
        slotsOf(data, viewer.id).filter((one) => one.key !== key),
      );
      // The name was read before the section went. If a key is used again and deleted again, the
      // later name replaces the earlier.
      const formerNames = { ...formerSections(data, viewer.id), [key]: name };
      // This has to follow saveSlots, which makes the row for somebody who had only the usual
      // sections until now. Without it there would be no id to update.
      data.table(sections).update(rowOf(data, viewer.id)!.id, { formerNames });
      return reply.code(204).send();
    });
  },
};
