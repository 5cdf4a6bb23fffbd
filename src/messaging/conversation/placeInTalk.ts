import type { MessageRecord } from '../messages/records';
import { sameDay } from './times';

/** What follows later than this begins anew, with its time above it. */
const PAUSE_MS = 10 * 60_000;

export interface PlaceInTalk {
  /** What stands above the message. */
  divider: 'day' | 'time' | null;
  /** It goes on with what its sender has just written. */
  isGrouped: boolean;
  /** Nothing of the same sender follows it directly. */
  isLastOfRun: boolean;
}

type Placed = Pick<MessageRecord, 'createdAt' | 'sender'>;

function dividerBetween(earlier: Placed | undefined, later: Placed): PlaceInTalk['divider'] {
  if (!earlier || !sameDay(earlier.createdAt, later.createdAt)) return 'day';
  return Date.parse(later.createdAt) - Date.parse(earlier.createdAt) > PAUSE_MS ? 'time' : null;
}

const isOneRun = (earlier: Placed, later: Placed) =>
  earlier.sender?.id === later.sender?.id && dividerBetween(earlier, later) === null;

export const placeInTalk = (message: Placed, previous?: Placed, next?: Placed): PlaceInTalk => ({
  divider: dividerBetween(previous, message),
  isGrouped: previous !== undefined && isOneRun(previous, message),
  isLastOfRun: next === undefined || !isOneRun(message, next),
});
