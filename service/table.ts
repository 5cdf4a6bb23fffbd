/** Names a table and the records in it. A user's id is a number, every other id a text. */
export interface TableKey<Row extends { id: string | number }> {
  name: string;
  makeId(next: number): Row['id'];
  defaults?: Partial<Row>;
}

/** `defaults` are what stored records have in fields that were added after them. */
export function defineTable<Row extends { id: string | number }>(
  name: string,
  makeId: (next: number) => Row['id'],
  defaults: Partial<Row> = {},
): TableKey<Row> {
  return { name, makeId, defaults };
}

export interface StoredTable {
  /** Ids are never given out twice, so that an old token or link can't lead to a newer record. */
  nextId: number;
  rows: { id: string | number }[];
}

/** One line of a table's file. */
export type TableChange =
  { nextId: number } | { insert: { id: string | number } } | { update: { id: string | number } } | { remove: string };

/** What a table's file says, from its first line to its last. */
export function readTable(changes: Iterable<TableChange>): StoredTable {
  const rows = new Map<string, { id: string | number }>();
  let nextId = 1;
  for (const change of changes) {
    if ('nextId' in change) ({ nextId } = change);
    else if ('remove' in change) rows.delete(change.remove);
    else if ('update' in change) rows.set(String(change.update.id), change.update);
    else rows.set(String(change.insert.id), change.insert);
    if ('insert' in change) nextId += 1;
  }
  return { nextId, rows: [...rows.values()] };
}

/** The records of one kind, oldest first. Change them through these functions only, or the change isn't saved. */
export class Table<Row extends { id: string | number }> {
  private readonly byId: Map<string, Row>;
  private nextId: number;
  /** By field and value, for the fields that somebody has asked for. A list is replaced when anything in it changes. */
  private readonly groups = new Map<keyof Row, Map<unknown, readonly Row[]>>();
  /** The same lists in the order of another field. */
  private readonly sorted = new WeakMap<readonly Row[], { by: keyof Row; rows: readonly Row[] }>();

  constructor(
    private readonly key: TableKey<Row>,
    stored: StoredTable,
    private readonly changed: (change: TableChange) => void,
  ) {
    this.byId = new Map((stored.rows as Row[]).map((row) => [String(row.id), { ...key.defaults, ...row }]));
    this.nextId = stored.nextId;
  }

  /** Takes ids as numbers or texts, as route parameters are always texts. */
  get(id: string | number): Readonly<Row> | undefined {
    return this.byId.get(String(id));
  }

  all(): Readonly<Row>[] {
    return [...this.byId.values()];
  }

  find(matches: (row: Readonly<Row>) => boolean): Readonly<Row> | undefined {
    for (const row of this.byId.values()) if (matches(row)) return row;
    return undefined;
  }

  filter(matches: (row: Readonly<Row>) => boolean): Readonly<Row>[] {
    return this.all().filter(matches);
  }

  /**
   * Those with this value in this field, oldest first, found without passing over all the others. It is the same list
   * until one of them changes: see `once`.
   */
  having<Field extends keyof Row>(field: Field, value: Row[Field]): readonly Readonly<Row>[] {
    let group = this.groups.get(field);
    if (!group) {
      const rows = new Map<unknown, Row[]>();
      for (const row of this.byId.values()) {
        const same = rows.get(row[field]);
        if (same) same.push(row);
        else rows.set(row[field], [row]);
      }
      group = rows;
      this.groups.set(field, group);
    }
    return group.get(value) ?? NONE;
  }

  /**
   * Those of them that lie between two texts in the field `by`, a date for example, both included: in its order, and with
   * the same date oldest first.
   */
  between<Field extends keyof Row>(
    field: Field,
    value: Row[Field],
    by: keyof Row,
    from = '',
    to = '\uffff',
  ): readonly Readonly<Row>[] {
    const group = this.having(field, value) as readonly Row[];
    // Whoever asks for thousands of people mostly meets those with nothing to sort.
    if (group.length < 2) return group.filter((row) => compare(row[by], from) >= 0 && compare(row[by], to) <= 0);
    let known = this.sorted.get(group);
    if (known?.by !== by) {
      known = { by, rows: group.toSorted((a, b) => compare(a[by], b[by])) };
      this.sorted.set(group, known);
    }
    const { rows } = known;
    return rows.slice(countUpTo(rows, by, from, false), countUpTo(rows, by, to));
  }

  insert(values: Omit<Row, 'id'>): Readonly<Row> {
    const row = { ...values, id: this.key.makeId(this.nextId++) } as Row;
    this.byId.set(String(row.id), row);
    for (const [field, group] of this.groups) group.set(row[field], [...(group.get(row[field]) ?? []), row]);
    this.changed({ insert: row });
    return row;
  }

  update(id: Row['id'], changes: Partial<Omit<Row, 'id'>>): Readonly<Row> {
    const row = this.byId.get(String(id));
    if (!row) throw new Error(`There is no record ${id} in "${this.key.name}"`);
    for (const [field, group] of this.groups) {
      const isMoved = field in changes && changes[field as keyof typeof changes] !== row[field];
      if (isMoved) this.groups.delete(field);
      else group.set(row[field], [...group.get(row[field])!]);
    }
    Object.assign(row, changes, { id: row.id });
    this.changed({ update: row });
    return row;
  }

  remove(id: Row['id']): void {
    const row = this.byId.get(String(id));
    if (!row) return;
    this.byId.delete(String(id));
    for (const [field, group] of this.groups) {
      group.set(
        row[field],
        group.get(row[field])!.filter((one) => one !== row),
      );
    }
    this.changed({ remove: String(id) });
  }

  stored(): StoredTable {
    return { nextId: this.nextId, rows: this.all() };
  }
}

const NONE: readonly never[] = [];

const compare = (a: unknown, b: unknown) => (a === b ? 0 : String(a) < String(b) ? -1 : 1);

/** How many of the sorted `rows` come before a value, and with it unless it isn't `included`. */
function countUpTo<Row>(rows: readonly Row[], by: keyof Row, value: unknown, included = true): number {
  let [from, to] = [0, rows.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (compare(rows[middle]![by], value) < Number(included)) from = middle + 1;
    else to = middle;
  }
  return from;
}

interface Known<Answer> {
  answer?: { value: Answer };
  byNext: WeakMap<readonly unknown[], Known<Answer>>;
}
const nothingKnown = <Answer>(): Known<Answer> => ({ byNext: new WeakMap() });

/**
 * For what takes all that somebody has ever done, and is asked for again and again: worked out once for the lists that
 * `having` gives, so until one of their records changes.
 */
export function once<Lists extends (readonly unknown[])[], Answer>(
  work: (...lists: Lists) => Answer,
): (...lists: Lists) => Answer {
  const known = nothingKnown<Answer>();
  return (...lists) => {
    let place = known;
    for (const list of lists) {
      const next = place.byNext.get(list) ?? nothingKnown<Answer>();
      place.byNext.set(list, next);
      place = next;
    }
    place.answer ??= { value: work(...lists) };
    return place.answer.value;
  };
}
