import { sentAs } from '../messages/order';
import type { MessageRecord } from '../messages/records';

export interface Row {
  message: MessageRecord;
  /** The next older one. */
  previous?: MessageRecord;
  /** The next newer one. */
  next?: MessageRecord;
}

const known = new WeakMap<MessageRecord, Row>();

/**
 * The rows of messages that stand from old to new; the newest comes first. A message between the same neighbours keeps
 * its row, so that of thousands only those are drawn that change.
 */
export function rowsOf(messages: readonly MessageRecord[]): Row[] {
  const rows: Row[] = [];
  for (let index = messages.length - 1; index >= 0; index -= 1) {
    const message = messages[index]!;
    const previous = messages[index - 1];
    const next = messages[index + 1];
    let row = known.get(message);
    if (!row || row.previous !== previous || row.next !== next) {
      row = { message, previous, next };
      known.set(message, row);
    }
    rows.push(row);
  }
  return rows;
}

/** The same while a message waits and once the server has it: its picture doesn't blink when it arrives. */
export const keyOfRow = ({ message }: Row): string => sentAs(message) ?? message.id;
