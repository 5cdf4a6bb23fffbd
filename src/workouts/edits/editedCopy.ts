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

interface Running<State> {
  subject: string;
  change(shown: State): State;
  /** Resolves when it is saved or taken back. */
  over: Promise<void>;
}

interface Reading {
  /** Undefined for an answer that every edit concerns. */
  subject: string | undefined;
  again: boolean;
  answer: Promise<unknown>;
}

/**
 * The phone's copy of what the server has, and over it, in their order, the edits that are on their way there. So an
 * edit that fails only has to be left out: whatever was changed before or after it stays, and nobody has to remember how
 * things were. `display` gets what the user is to see.
 */
export function createEditedCopy<State>(
  initial: State,
  display: (shown: State) => void,
  /** For a subject that goes by two names. */
  nameOf: (subject: string) => string = (subject) => subject,
) {
  let saved = initial;
  let running: Running<State>[] = [];
  const readings = new Map<string, Reading>();

  const concerns = (subject: string | undefined, edited: string) =>
    subject === undefined || nameOf(subject) === nameOf(edited);
  const show = () => display(running.reduce((shown, edit) => edit.change(shown), saved));
  /** Waits for the edits that run at this moment. */
  const editsOver = async (subject?: string): Promise<void> => {
    await Promise.all(running.filter((edit) => concerns(subject, edit.subject)).map(({ over }) => over));
  };

  return {
    show,
    editsOver,
    /** Changes what the server is known to have, without showing it: call `show` once all of it is there. */
    update(change: (saved: State) => State): void {
      saved = change(saved);
    },

    async edit<Answer>({ subject, change, save, accept }: Edit<State, Answer>): Promise<Answer> {
      const earlier = editsOver(subject);
      let end = () => {};
      const edit = { subject, change, over: new Promise<void>((resolve) => (end = resolve)) };
      running = [...running, edit];
      for (const reading of readings.values()) if (concerns(reading.subject, subject)) reading.again = true;
      show();
      try {
        await earlier;
        const answer = await save();
        saved = accept(saved, answer);
        return answer;
      } finally {
        running = running.filter((other) => other !== edit);
        show();
        end();
      }
    },

    /**
     * Asks the server for something, one request at a time, and brings the answer into what it is known to have. An
     * answer that an edit has overtaken may or may not know of it, so it is asked for again after the edit; and so it is
     * for who asks while a request is under way, since that may be older than what they want to see.
     */
    read<Answer>(
      { name, subject, ask }: { name: string; subject?: string; ask(): Promise<Answer> },
      accept: (saved: State, answer: Answer) => State,
    ): Promise<Answer> {
      const underWay = readings.get(name);
      if (underWay) {
        underWay.again = true;
        return underWay.answer as Promise<Answer>;
      }
      const reading: Reading = { subject, again: true, answer: Promise.resolve() };
      const read = async () => {
        try {
          for (;;) {
            while (running.some((edit) => concerns(subject, edit.subject))) await editsOver(subject);
            reading.again = false;
            const answer = await ask();
            if (reading.again) continue;
            saved = accept(saved, answer);
            return answer;
          }
        } finally {
          readings.delete(name);
        }
      };
      readings.set(name, reading);
      const answer = read();
      reading.answer = answer;
      return answer;
    },
  };
}
