/** "sending" while a send is under way, "failed" while it waits for its next try or was given up (`isGivenUp`). */
export type OutboxEntryStatus = 'queued' | 'sending' | 'failed';

/** One action that waits to reach the server. */
export interface OutboxEntry<Payload = unknown> {
  id: string;
  kind: string;
  payload: Payload;
  /** Actions with the same key are about the same thing, whatever their kinds. */
  dedupeKey: string | null;
  status: OutboxEntryStatus;
  /** Failed sends. Those that nobody answered count up to six. */
  attempts: number;
  /** Epoch milliseconds. Later actions always have a later time, whatever the device's clock does. */
  createdAt: number;
  /** Epoch milliseconds of the last change of status. */
  updatedAt: number;
  /**
   * Why the last send failed or was cut short; null before the first. For an action that was given up, the reason in words
   * for the person.
   */
  lastError: string | null;
  /** Nothing with its key has been sent since its `baseline` held. Not stored: after a restart nobody can tell. */
  untried?: boolean;
}

/**
 * How a new action meets waiting ones with its key. "append" keeps them all, "replace" drops the older ones, and
 * "toggle" also drops the new one when together they change nothing.
 */
export type OutboxStrategy = 'append' | 'replace' | 'toggle';

/** What an action of the strategy "toggle" carries beside the ids of its target. */
export interface TogglePayload {
  /** What the user wants. */
  desired: unknown;
  /** What held before. */
  baseline: unknown;
}

/** What a subsystem registers for one kind of action. */
export interface OutboxHandler<Payload = unknown, Result = unknown> {
  /**
   * Performs the action's requests. It may run more than once for one action, so a create carries an id made on the
   * device. Whoever waits for something before a request asks `isCurrent` first: when it says no, somebody else has
   * signed in, and the request would go out in their name. Throw then; the action is kept for its own account.
   */
  send(payload: Payload, isCurrent: () => boolean): Promise<Result>;
  /**
   * For a create: what an earlier send has made whose answer was lost, looked up where the server lists such things. Asked
   * before it is sent again, since not every server knows a repeated create. `since` is when the person made it. See
   * `findMade`.
   */
  find?(payload: Payload, since: number): Promise<Result | undefined>;
  /** Puts the server's answer into the owner's store. */
  reconcile?(payload: Payload, result: Result): unknown;
  /** Undoes what the store showed: the server has refused the action. */
  onGiveUp?(payload: Payload, error: unknown): unknown;
  dedupeKey?(payload: Payload): string | null | undefined;
  /** Actions with the same subject reach the server in their order, also those of other kinds. */
  subject?(payload: Payload): string;
  /** "append" when missing. */
  strategy?: OutboxStrategy;
  /** Photos and films take their time: these actions travel beside the others, which don't wait for them. */
  carriesFiles?: boolean;
  /**
   * For what somebody made: once the queue gives it up it stays as failed, until they try again or discard it, and
   * `onGiveUp` is not called. Anything else leaves the queue.
   */
  keepsRefused?: boolean;
}

export interface EnqueueResult {
  entryId: string;
  /** The action changes nothing any more, so it will not be sent and `entryId` names no entry. */
  netZero: boolean;
}
