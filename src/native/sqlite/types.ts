export type SqlValue = string | number | null | Uint8Array;
export type SqlRow = Record<string, SqlValue>;

export interface SqlRunner {
  /** One statement whose rows don't matter. */
  run(sql: string, params?: SqlValue[]): Promise<void>;
  all<Row extends SqlRow = SqlRow>(sql: string, params?: SqlValue[]): Promise<Row[]>;
}

export interface Database extends SqlRunner {
  /** Several statements without parameters. */
  exec(batch: string): Promise<void>;
  /** Takes the write lock at its start; other statements on this file wait. Rolled back when `work` rejects. */
  transaction<Result>(work: (db: SqlRunner) => Promise<Result>): Promise<Result>;
}

export interface Sqlite {
  /** Opens a database file of the app. A failed opening may be tried again. */
  open(file: string): Promise<Database>;
  /** Where nothing is kept yet, the engine isn't fetched before that: nobody waits for what an empty database says. */
  openEmptyAfter(moment: Promise<void>): void;
}
