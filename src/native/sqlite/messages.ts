import type { SqlRow, SqlValue } from './types';

/** From the page to the worker that runs the databases, and back. */
export interface Request {
  id: number;
  file: string;
  sql: string;
  params?: SqlValue[];
}

export type Reply = { id: number } & ({ rows: SqlRow[] } | { error: string });
