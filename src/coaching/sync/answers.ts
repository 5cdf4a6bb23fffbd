import type { AccountStoreAccess } from '@/core/accountStore';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { logFailure } from '@/core/logFailure';
import { reuseEqual } from '@/core/reuseEqual';

import { queueCoachMode } from './coachMode';
import { sessionEdits } from './allSessionEdits';
import { ask, changeKept, sources, type Question, type Subject } from './sources';
import type { CoachingAnswers, CoachingState, CoachingStore } from './types';

export const noAnswers: CoachingState = {
  myCoachProfile: null,
  clients: [],
  myCoaches: [],
  myPlans: [],
  activePlan: null,
  myCoachNotes: [],
  coachSessions: [],
  mySessions: [],
  known: {},
  earlierSessions: null,
  knowsEarlierCoachSessions: false,
};

type Name = keyof CoachingAnswers;
/** What a write does to each part that it concerns. */
type Changes = { [Part in Name]?: (value: CoachingAnswers[Part]) => CoachingAnswers[Part] };

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** What is as it was stays the same object, so that no screen draws it anew. */
function reused<Value>(before: Value, next: Value): Value {
  if (Array.isArray(before) && Array.isArray(next)) return reuseEqual(before, next) as Value;
  return isEqual(before, next) ? before : next;
}

const withKnown = (state: CoachingState, name: Name, isKnown: boolean): CoachingState =>
  state.known[name] === isKnown ? state : { ...state, known: { ...state.known, [name]: isKnown } };

function changed<Part extends Name>(state: CoachingState, name: Part, changes: Changes): CoachingState {
  const change = changes[name];
  return change ? { ...state, [name]: change(state[name]) } : state;
}

interface Write<Answer> {
  subject: Subject;
  /** What shows until the answer comes. */
  meanwhile?(shown: CoachingState): CoachingState;
  send(): Promise<Answer>;
  changes(answer: Answer): Changes;
}

/** Reads what the server answers, and writes what needs a connection. */
export function createAnswers({ set, isCurrent }: AccountStoreAccess<CoachingStore>) {
  const copy = createEditedCopy(noAnswers, set, { isCurrent, actions: [queueCoachMode, ...sessionEdits] });
  /** The latest answers, with what was made of them: most bring no news, and a year of sessions takes long to read. */
  const latest = new Map<Name, { text: string; value: unknown }>();

  function withAnswer<Part extends Name>(saved: CoachingState, name: Part, answer: unknown): CoachingState {
    const shown = saved[name];
    const text = JSON.stringify(answer);
    const before = latest.get(name);
    const isNews = before?.text !== text || before.value !== shown;
    const { from, complete = (fresh) => fresh } = sources[name];
    const value = isNews ? reused(shown, complete(from(answer), shown)) : shown;
    latest.set(name, { text, value });
    return withKnown({ ...saved, [name]: value }, name, true);
  }

  return {
    /** For a part of an answer that has an address of its own. Rejects when it is out of reach. */
    async loadPart(
      question: Question,
      subject: Subject,
      accept: (saved: CoachingState, answer: unknown) => CoachingState,
    ) {
      await copy.read({ name: `part of ${question.path}`, subject, ask: () => ask(question) }, accept);
      copy.show();
    },

    async load(name: Name): Promise<void> {
      const source = sources[name];
      const { path, subject } = source;
      try {
        const { error } = await copy.load({ path, subject, ask: () => ask(source) }, (saved, answer) =>
          withAnswer(saved, name, answer),
        );
        if (error) throw error;
      } catch (error) {
        logFailure(`Failed to load ${path}`, error);
      }
      copy.update((saved) => (saved.known[name] ? saved : withKnown(saved, name, false)));
      copy.show();
    },

    /** Rejects with what the server said, and changes nothing then. */
    async write<Answer>({ subject, meanwhile, send, changes }: Write<Answer>): Promise<Answer> {
      const answer = await copy.edit<Answer>({
        subject,
        change: meanwhile ?? ((shown) => shown),
        save: send,
        accept: (saved, given) =>
          (Object.keys(changes(given)) as Name[]).reduce((state, name) => changed(state, name, changes(given)), saved),
      });
      if (isCurrent()) {
        const made = changes(answer);
        for (const name of Object.keys(made) as Name[]) void changeKept(name, made[name] as never);
      }
      return answer;
    },
  };
}

export type AnswersSync = ReturnType<typeof createAnswers>;
