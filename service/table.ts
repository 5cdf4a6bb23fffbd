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

/** The records with the same value in a field. Whoever was given the list keeps it as it is: then a change makes a new one. */
class Group<Row> {
  private rows: Row[] = [];
  private isGiven = false;

  give(): readonly Row[] {
    this.isGiven = true;
    return this.rows;
  }

  forChange(): Row[] {
    if (this.isGiven) this.rows = [...this.rows];
    this.isGiven = false;
    return this.rows;
  }
}

/** The records of one kind, oldest first. Change them through these functions only, or the change isn't saved. */
export class Table<Row extends { id: string | number }> implements StoredTable {
  private readonly byId: Map<string, Row>;
  nextId: number;
  /** By field and value, for the fields that somebody has asked for. */
  private readonly groups = new Map<keyof Row, Map<unknown, Group<Row>>>();
  /** The same lists in the order of another field. */
  private readonly sorted = new WeakMap<readonly Row[], { by: keyof Row; rows: readonly Row[] }>();

  constructor(
    private readonly key: TableKey<Row>,
    stored: StoredTable,
    /** Hears the id of each record that is new, other or gone. */
    private readonly changed: (id: string) => void,
  ) {
    this.byId = new Map((stored.rows as Row[]).map((row) => [String(row.id), { ...key.defaults, ...row }]));
    this.nextId = stored.nextId;
  }

  /** Takes ids as numbers or texts, as route parameters are always texts. */
  get(id: string | number): Readonly<Row> | undefined {
    return this.byId.get(String(id));
  }

  all(): Readonly<Row>[] {
    return this.rows;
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
    let groups = this.groups.get(field);
    if (!groups) {
      groups = new Map();
      for (const row of this.byId.values()) groupOf(groups, row[field]).forChange().push(row);
      this.groups.set(field, groups);
    }
    return groups.get(value)?.give() ?? NONE;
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
    for (const [field, groups] of this.groups) groupOf(groups, row[field]).forChange().push(row);
    this.changed(String(row.id));
    return row;
  }

  update(id: Row['id'], changes: Partial<Omit<Row, 'id'>>): Readonly<Row> {
    const row = this.byId.get(String(id));
    if (!row) throw new Error(`There is no record ${id} in "${this.key.name}"`);
    for (const [field, groups] of this.groups) {
      const isMoved = field in changes && changes[field as keyof typeof changes] !== row[field];
      if (isMoved) this.groups.delete(field);
      else groupOf(groups, row[field]).forChange();
    }
    Object.assign(row, changes, { id: row.id });
    this.changed(String(row.id));
    return row;
  }

  remove(id: Row['id']): void {
    const row = this.byId.get(String(id));
    if (!row) return;
    this.byId.delete(String(id));
    for (const [field, groups] of this.groups) {
      const same = groupOf(groups, row[field]).forChange();
      same.splice(same.indexOf(row), 1);
    }
    this.changed(String(id));
  }

  get rows(): Row[] {
    return [...this.byId.values()];
  }
}

const NONE: readonly never[] = [];

function groupOf<Row>(groups: Map<unknown, Group<Row>>, value: unknown): Group<Row> {
  const known = groups.get(value) ?? new Group();
  groups.set(value, known);
  return known;
}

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
