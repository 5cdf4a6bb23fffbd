import type { ConversationRecord, MessageRecord } from './records';

export const timeOf = (time: string | null | undefined): number => (time && Date.parse(time)) || 0;

/** The server will take it after all that it has: by then its own time counts, not that of the tap. */
const isOnItsWay = ({ deliveryStatus }: MessageRecord): number =>
  deliveryStatus === 'queued' || deliveryStatus === 'sending' ? 1 : 0;

/** Messages of the same moment stand by their ids, so that they never change places. */
function compareMessages(a: MessageRecord, b: MessageRecord): number {
  const difference = isOnItsWay(a) - isOnItsWay(b) || timeOf(a.createdAt) - timeOf(b.createdAt);
  return difference || (a.id < b.id ? -1 : a.id > b.id ? 1 : 0);
}

/** What has failed keeps its place, and others go on talking below it. */
const isLast = (message: MessageRecord, other: MessageRecord): boolean => compareMessages(message, other) > 0;

/** Where it belongs in a sorted list. */
function placeOf(list: readonly MessageRecord[], message: MessageRecord): number {
  let from = 0;
  let to = list.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if (compareMessages(list[middle]!, message) <= 0) from = middle + 1;
    else to = middle;
  }
  return from;
}

/** What a device has sent keeps this name, whatever its id. Whoever got it could send something under the same one. */
export const sentAs = ({ clientMessageId, sender }: MessageRecord): string | null =>
  clientMessageId && `${sender?.id}:${clientMessageId}`;

/** The held copy may know the files already, which the server's newer one has yet to find. */
function renew(held: MessageRecord, next: MessageRecord): MessageRecord {
  const attachments = next.attachments.map((attachment, index) =>
    attachment.fileUrl ? attachment : { ...attachment, fileUrl: held.attachments[index]?.fileUrl ?? null },
  );
  const renewed = attachments.length > 0 ? { ...next, attachments } : next;
  // The same object again, so that its row isn't drawn anew.
  return JSON.stringify(renewed) === JSON.stringify(held) ? held : renewed;
}

/**
 * Puts messages into a list that is sorted from old to new. Each takes the place of the copy that the list holds: of the
 * same id, or sent by the same person under the same `clientMessageId`. The work hardly grows with the list.
 */
export function upsertMessages(
  list: readonly MessageRecord[],
  incoming: readonly MessageRecord[],
): readonly MessageRecord[] {
  const fresh = new Map(incoming.map((message) => [message.id, message]));
  const idOfSent = new Map(incoming.map((message) => [sentAs(message), message.id]));
  const merged = list.filter((held) => {
    const id = fresh.has(held.id) ? held.id : held.clientMessageId && idOfSent.get(sentAs(held));
    const next = id && fresh.get(id);
    if (next) fresh.set(next.id, renew(held, next));
    return !next;
  });
  for (const message of fresh.values()) merged.splice(placeOf(merged, message), 0, message);
  const isSame = merged.length === list.length && merged.every((message, index) => message === list[index]);
  return isSame ? list : merged;
}

const activityOf = ({ lastMessage, updatedAt }: ConversationRecord) => timeOf(lastMessage?.createdAt || updatedAt);

export const sortConversations = (list: readonly ConversationRecord[]): ConversationRecord[] =>
  [...list].sort((a, b) => activityOf(b) - activityOf(a));

export const upsertConversation = (
  list: readonly ConversationRecord[],
  conversation: ConversationRecord,
): ConversationRecord[] => sortConversations([conversation, ...list.filter(({ id }) => id !== conversation.id)]);

/** Each ends with what was said last: as the list of the server has it, or newer among the messages that are held here. */
export const withNewestHeld = (
  list: readonly ConversationRecord[],
  held: Readonly<Record<string, readonly MessageRecord[]>>,
): ConversationRecord[] =>
  sortConversations(
    list.map((conversation) => {
      const newest = held[conversation.id]?.at(-1);
      const known = conversation.lastMessage;
      const isNews = newest && (!known || isLast(newest, known));
      return isNews ? { ...conversation, lastMessage: newest, updatedAt: newest.createdAt } : conversation;
    }),
  );

/**
 * Lays the first page over the list that is held. Where both meet, what was loaded below stays, and so does the reader's
 * place.
 */
export function mergeConversationPage(held: readonly ConversationRecord[], page: readonly ConversationRecord[]) {
  const onPage = new Set(page.map(({ id }) => id));
  const overlaps = held.some(({ id }) => onPage.has(id));
  const oldest = Math.min(...page.map(activityOf));
  const below = held.filter((conversation) => !onPage.has(conversation.id) && activityOf(conversation) < oldest);
  const keepsBelow = overlaps && below.length > 0;
  return { conversations: sortConversations([...page, ...(keepsBelow ? below : [])]), keepsBelow };
}
