/*
 * Tests that a change of viewer empties an account store and cuts off work still running for the
 * former one. A small store of notes stands in for the real ones: its load shares one running
 * request, which is the kind of variable that must not pass from one viewer to the next.
 */
import { createAccountStore } from './accountStore';
import { resetInMemoryAccountState } from './session/viewer';

interface Notes {
  texts: string[];
  loading: boolean;
}
interface NotesActions {
  load(answer: Promise<string[]>): Promise<void>;
}

const makeStore = () =>
  createAccountStore<Notes, NotesActions>({ texts: [], loading: false }, ({ get, set }) => {
    // Belongs to one run of this function. A reset runs it again, so the next viewer starts
    // without a running load, and the former load clears only its own variable.
    let running: Promise<void> | undefined;
    return {
      load: (answer) =>
        (running ??= (async () => {
          set({ loading: true });
          try {
            set({ texts: [...get().texts, ...(await answer)] });
          } finally {
            set({ loading: false });
            running = undefined;
          }
        })()),
    };
  });

/**
 * A promise that the test ends when it likes. The executor runs at once, so both functions are set
 * before they are returned.
 */
const later = <T>() => {
  let resolve!: (value: T) => void;
  let reject!: (reason: Error) => void;
  const promise = new Promise<T>((yes, no) => ([resolve, reject] = [yes, no]));
  return { promise, resolve, reject };
};

describe('createAccountStore', () => {
  it('forgets the former viewer, and keeps the functions that screens hold', async () => {
    const useNotes = makeStore();
    // Taken once and used again after the reset, as a screen would do.
    const { load } = useNotes.getState();
    await load(Promise.resolve(['mine']));
    expect(useNotes.getState().texts).toEqual(['mine']);

    resetInMemoryAccountState();
    expect(useNotes.getState()).toMatchObject({ texts: [], loading: false });
    await load(Promise.resolve(['theirs']));
    expect(useNotes.getState().texts).toEqual(['theirs']);
  });

  it.each(['answer', 'failure'] as const)('ignores a late %s of the former viewer', async (outcome) => {
    const useNotes = makeStore();
    const former = later<string[]>();
    const formerLoad = useNotes.getState().load(former.promise);

    resetInMemoryAccountState();
    // The next viewer's load neither joins the former one's nor is ended by it.
    const next = later<string[]>();
    const nextLoad = useNotes.getState().load(next.promise);
    if (outcome === 'answer') former.resolve(['not yours']);
    else former.reject(new Error('offline'));
    // In the case of a failure the former caller still gets the rejection, which would otherwise
    // end the test.
    await formerLoad.catch(() => {});
    // The former load's `finally` has run by now. Were its `set` not ignored, `loading` would be
    // false although the next viewer's load is still under way.
    expect(useNotes.getState()).toMatchObject({ texts: [], loading: true });

    next.resolve(['yours']);
    await nextLoad;
    expect(useNotes.getState()).toMatchObject({ texts: ['yours'], loading: false });
  });
});
