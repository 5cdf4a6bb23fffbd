/** Names a table and the records in it. A user's id is a number, every other id a text. */
export interface TableKey<Row extends { id: string | number }> {
  name: string;
  makeId(next: number): Row['id'];
}

export function defineTable<Row extends { id: string | number }>(
  name: string,
  makeId: (next: number) => Row['id'],
): TableKey<Row> {
  return { name, makeId };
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

  constructor(
    private readonly key: TableKey<Row>,
    stored: StoredTable,
    private readonly changed: (change: TableChange) => void,
  ) {
    this.byId = new Map((stored.rows as Row[]).map((row) => [String(row.id), row]));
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

  insert(values: Omit<Row, 'id'>): Readonly<Row> {
    const row = { ...values, id: this.key.makeId(this.nextId++) } as Row;
    this.byId.set(String(row.id), row);
    this.changed({ insert: row });
    return row;
  }

  update(id: Row['id'], changes: Partial<Omit<Row, 'id'>>): Readonly<Row> {
    const row = this.byId.get(String(id));
    if (!row) throw new Error(`There is no record ${id} in "${this.key.name}"`);
    Object.assign(row, changes, { id: row.id });
    this.changed({ update: row });
    return row;
  }

  remove(id: Row['id']): void {
    if (this.byId.delete(String(id))) this.changed({ remove: String(id) });
  }

  stored(): StoredTable {
    return { nextId: this.nextId, rows: this.all() };
  }
}
