import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import type { OutboxHandler } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox, waitingActions } from '@/core/queue/state';

import type { LiveSession } from '../sessionRecords';
import { changeKeptLive } from './keptLive';
import { changeSession, type AnySession } from './sessionChanges';
import { changeKept } from './sources';
import type { CoachingState } from './types';

/** Null when the session is gone. */
type Change<Rest extends unknown[]> = <Session extends AnySession>(session: Session, ...rest: Rest) => Session | null;

interface SessionEdit<Payload, Answer> extends Pick<OutboxHandler<Payload, Answer>, 'find' | 'send'> {
  sessionOf(payload: Payload): string;
  /** How the session is afterwards, in the schedule and for whoever follows it live. */
  change: Change<[payload: Payload]>;
  /** What shows of one that the server has refused: nothing, unless told otherwise. */
  refused?: Change<[payload: Payload]>;
  /** Brings the answer in; without it the change itself is what the server has. */
  accept?: Change<[payload: Payload, answer: Answer]>;
}

const keyOf = (sessionId: string) => `coaching.session:${sessionId}`;

/**
 * What a coach does to a session. It shows at once and reaches the server in its order; what that refuses stays, for
 * `RefusedEdits` to tell.
 */
export function defineSessionEdit<Payload, Answer = void>(kind: string, edit: SessionEdit<Payload, Answer>) {
  const { sessionOf, change, refused = (session) => session, accept = change, find, send } = edit;
  const shownAs =
    (how: Change<[payload: Payload]>, payload: Payload) =>
    <Session extends AnySession>(session: Session) =>
      how(session, payload);
  const answeredAs =
    (payload: Payload, answer: Answer) =>
    <Session extends AnySession>(session: Session) =>
      accept(session, payload, answer);
  const inSchedule = (state: CoachingState, payload: Payload, next: ReturnType<typeof shownAs>): CoachingState => ({
    ...state,
    coachSessions: changeSession(sessionOf(payload), next)(state.coachSessions),
  });

  const action = defineAction<Payload, CoachingState, Answer>(kind, {
    dedupeKey: (payload) => keyOf(sessionOf(payload)),
    keepsRefused: true,
    change: (shown, payload) => inSchedule(shown, payload, shownAs(change, payload)),
    refused: (shown, payload) => inSchedule(shown, payload, shownAs(refused, payload)),
    reconcile: (saved, answer, payload) => inSchedule(saved, payload, answeredAs(payload, answer)),
    find,
    async send(payload, isCurrent) {
      const answer = await send(payload, isCurrent);
      const next = answeredAs(payload, answer);
      const id = sessionOf(payload);
      if (isCurrent())
        await Promise.all([changeKept('coachSessions', changeSession(id, next)), changeKeptLive(id, next)]);
      return answer;
    },
  });
  /** The same for whoever follows one session. */
  const inLive = (id: string) => {
    const ifIts = (live: LiveSession | null, payload: Payload, next: ReturnType<typeof shownAs>) =>
      live && sessionOf(payload) === id ? next(live) : live;
    return alsoChanges<LiveSession | null, Payload, Answer>(action, {
      change: (shown, payload) => ifIts(shown, payload, shownAs(change, payload)),
      refused: (shown, payload) => ifIts(shown, payload, shownAs(refused, payload)),
      reconcile: (saved, answer, payload) => ifIts(saved, payload, answeredAs(payload, answer)),
    });
  };
  return Object.assign(action, { inLive });
}

/** Resolves once the server has heard of all that was done to a session. */
export async function editsArrived(sessionId: string): Promise<void> {
  const isWaiting = () => waitingActions().some((entry) => entry.dedupeKey === keyOf(sessionId) && !isGivenUp(entry));
  if (!isWaiting()) return;
  await new Promise<void>((resolve) => {
    const stop = useSocialOutbox.subscribe(() => {
      if (isWaiting()) return;
      stop();
      resolve();
    });
  });
}
