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
  /** Whether databases outlive the app here at all: a browser's private window may keep none. */
  canKeep(): Promise<boolean>;
  /** Opens a database file of the app. A failed opening may be tried again. */
  open(file: string): Promise<Database>;
  /** On a device that keeps nothing yet, this file opens no sooner than that: nobody waits for what it says. */
  openEmptyAfter(file: string, moment: Promise<void>): void;
}
