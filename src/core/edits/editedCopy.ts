import { stopOthers, type Params } from '../api/apiRequest';
import { client } from '../api/client';
import { cacheKeyForRequest } from '../cache/jsonCache';
import { readThrough, type ReadThroughResult } from '../cache/readThrough';
import type { ActionLayer } from '../queue/defineAction';
import type { OutboxEntry } from '../queue/records';
import { onActionDone, useSocialOutbox, waitingActions } from '../queue/state';
import { rememberViewer } from '../session/viewer';

/** A change that the user sees at once and the server hears of as soon as it can. */
export interface Edit<State, Answer> {
  /** What it changes. Edits of the same thing reach the server one after another. */
  subject: string;
  /** Runs again whenever something below it changes, so it says what becomes of any state. */
  change(shown: State): State;
  save(): Promise<Answer>;
  /** Brings the answer into what the server is known to have. */
  accept(saved: State, answer: Answer): State;
}

interface Question<Answer> {
  /** The same one is asked once at a time. */
  name: string;
  /** What the answer is about; without it every edit concerns it. */
  subject?: string;
  ask(): Promise<Answer>;
}

interface KeptQuestion<Answer> extends Omit<Question<Answer>, 'name' | 'ask'> {
  /** The device keeps the answer by its path and its parameters. */
  path: string;
  params?: Params;
  ttlMs?: number;
  /** Without it, the server is asked for that path with these parameters. */
  ask?(): Promise<Answer>;
}

interface CopyOptions<State> {
  /** The store's own, from `createAccountStore`. Needed with `actions`. */
  isCurrent?(): boolean;
  /** Queued actions that change what this copy shows. */
  actions?: readonly ActionLayer<State>[];
  /** For a subject that goes by two names. */
  nameOf?(subject: string): string;
}

interface Asked<State> {
  /** What queued actions brought since the question left. The answer may or may not know of it. */
  broughtSince: ((saved: State) => State)[];
}

interface Running<State> extends Asked<State> {
  subject: string;
  change(shown: State): State;
  /** Resolves when it is saved or taken back. */
  over: Promise<void>;
}

interface Reading<State> extends Asked<State> {
  subject: string | undefined;
  again: boolean;
  answer: Promise<unknown>;
}

/**
 * The phone's copy of what the server has, and over it, in their order, the queued actions and the edits that are on
 * their way there. So whatever fails only has to be left out: what was changed before or after it stays, and nobody has
 * to remember how things were. `display` gets what the user is to see.
 */
export function createEditedCopy<State>(
  initial: State,
  display: (shown: State) => void,
  { isCurrent = () => true, actions = [], nameOf = (subject) => subject }: CopyOptions<State> = {},
) {
  let saved = initial;
  let running: Running<State>[] = [];
  const readings = new Map<string, Reading<State>>();

  const layers = new Map(actions.map((action) => [action.kind, action]));
  /** Ids of actions that are done and still in the queue for a moment. */
  const done = new Set<string>();
  let waiting: readonly OutboxEntry[] = [];
  const findWaiting = () => waitingActions().filter(({ id, kind }) => layers.has(kind) && !done.has(id));

  const withBrought = ({ broughtSince }: Asked<State>, answered: State) =>
    broughtSince.reduce((state, bring) => bring(state), answered);
  const concerns = (subject: string | undefined, edited: string) =>
    subject === undefined || nameOf(subject) === nameOf(edited);
  const show = () => {
    waiting = findWaiting();
    const queued = waiting.reduce((shown, entry) => layers.get(entry.kind)!.change(shown, entry.payload, entry), saved);
    display(running.reduce((shown, edit) => edit.change(shown), queued));
  };
  /** Waits for the edits that run at this moment. */
  const editsOver = async (subject?: string): Promise<void> => {
    await Promise.all(running.filter((edit) => concerns(subject, edit.subject)).map(({ over }) => over));
  };

  const bring = (change: (state: State) => State): void => {
    saved = change(saved);
    for (const { broughtSince } of [...readings.values(), ...running]) broughtSince.push(change);
    show();
  };

  function followQueue(): void {
    const stops = [
      useSocialOutbox.subscribe(() => {
        if (!isCurrent()) return stops.forEach((stop) => stop());
        const next = findWaiting();
        if (next.length !== waiting.length || next.some((entry, index) => entry !== waiting[index])) show();
      }),
      onActionDone((entry, result) => {
        const layer = layers.get(entry.kind);
        if (!layer || !isCurrent()) return;
        done.add(entry.id);
        bring((state) => layer.reconcile(state, result, entry.payload, entry));
      }),
    ];
  }
  if (actions.length > 0) followQueue();

  /**
   * Asks the server for something, one request at a time, and brings the answer into what it is known to have. An
   * answer that an edit has overtaken may or may not know of it, so it is asked for again after the edit; and so it is
   * for who asks while a request is under way, since that may be older than what they want to see.
   */
  function read<Answer>(
    { name, subject, ask }: Question<Answer>,
    accept: (saved: State, answer: Answer) => State,
  ): Promise<Answer> {
    const underWay = readings.get(name);
    if (underWay) {
      underWay.again = true;
      return underWay.answer as Promise<Answer>;
    }
    const reading: Reading<State> = { subject, again: true, broughtSince: [], answer: Promise.resolve() };
    const readOn = async () => {
      try {
        for (;;) {
          while (running.some((edit) => concerns(subject, edit.subject))) await editsOver(subject);
          reading.again = false;
          reading.broughtSince = [];
          const answer = await ask();
          if (reading.again) continue;
          saved = withBrought(reading, accept(saved, answer));
          return answer;
        }
      } finally {
        readings.delete(name);
      }
    };
    readings.set(name, reading);
    const answer = readOn();
    reading.answer = answer;
    return answer;
  }

  /** Keys of the requests whose fresh answers are in the copy: nothing that the device keeps is newer. */
  const known = new Set<string>();

  return {
    show,
    editsOver,
    read,
    /** Shows what is known to have changed on the server. An answer that is on its way may be older, and gets it too. */
    bring,
    /** Changes what the server is known to have, without showing it: call `show` once all of it is there. */
    update(change: (saved: State) => State): void {
      saved = change(saved);
    },

    /**
     * The road of most loads: what the device keeps shows at once, then the fresh answer. Rejects only when there is
     * neither.
     */
    async load<Answer>(
      {
        path,
        params,
        subject,
        ttlMs,
        ask = async () => (await client.get<Answer>(path, { params })).data,
      }: KeptQuestion<Answer>,
      accept: (saved: State, answer: Answer) => State,
    ): Promise<ReadThroughResult> {
      const key = cacheKeyForRequest(path, params);
      return readThrough<Answer>({
        key,
        ttlMs,
        isKnown: known.has(key),
        fetcher: async () => {
          const answer = await read({ name: key, subject, ask }, accept);
          known.add(key);
          return answer;
        },
        onData: (answer, { fromCache }) => {
          // Another load may have brought the fresh one meanwhile.
          if (fromCache && known.has(key)) return;
          if (fromCache) saved = accept(saved, answer);
          show();
        },
      });
    },

    async edit<Answer>({ subject, change, save, accept }: Edit<State, Answer>): Promise<Answer> {
      const isSameViewer = rememberViewer();
      const earlier = editsOver(subject);
      let end = () => {};
      const over = new Promise<void>((resolve) => (end = resolve));
      const edit: Running<State> = { subject, change, over, broughtSince: [] };
      running = [...running, edit];
      for (const reading of readings.values()) if (concerns(reading.subject, subject)) reading.again = true;
      show();
      try {
        await earlier;
        // It would reach the server in the name of whoever has signed in since.
        stopOthers(isSameViewer);
        // The answer knows of what was done before it was asked for.
        edit.broughtSince = [];
        const answer = await save();
        saved = withBrought(edit, accept(saved, answer));
        return answer;
      } finally {
        running = running.filter((other) => other !== edit);
        show();
        end();
      }
    },
  };
}
