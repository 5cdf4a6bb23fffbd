/*
 * A client's first and last name, or the user name without either.
 */
import type { Client } from '../records';

export const clientName = ({ firstName, lastName, username }: Client): string =>
  [firstName, lastName].filter(Boolean).join(' ') || username;
