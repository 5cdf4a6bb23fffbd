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
  /** By field and value, for the fields that somebody has asked for. */
  private readonly groups = new Map<keyof Row, Map<unknown, Row[]>>();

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

  /** Those with this value in this field, oldest first, found without passing over all the others. */
  having<Field extends keyof Row>(field: Field, value: Row[Field]): readonly Readonly<Row>[] {
    if (!this.groups.has(field)) {
      this.groups.set(field, new Map());
      for (const row of this.byId.values()) this.join(field, row);
    }
    return this.groups.get(field)!.get(value) ?? [];
  }

  insert(values: Omit<Row, 'id'>): Readonly<Row> {
    const row = { ...values, id: this.key.makeId(this.nextId++) } as Row;
    this.byId.set(String(row.id), row);
    for (const field of this.groups.keys()) this.join(field, row);
    this.changed({ insert: row });
    return row;
  }

  update(id: Row['id'], changes: Partial<Omit<Row, 'id'>>): Readonly<Row> {
    const row = this.byId.get(String(id));
    if (!row) throw new Error(`There is no record ${id} in "${this.key.name}"`);
    for (const field of this.groups.keys()) {
      if (field in changes && changes[field as keyof typeof changes] !== row[field]) this.groups.delete(field);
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

  private join(field: keyof Row, row: Row): void {
    const group = this.groups.get(field)!;
    const same = group.get(row[field]);
    if (same) same.push(row);
    else group.set(row[field], [row]);
  }

  stored(): StoredTable {
    return { nextId: this.nextId, rows: this.all() };
  }
}
