/*
 * Runs edits, reads and brought-in changes against a copy of a word list, with a server whose
 * answers are held back until the test gives them. `asked` records what was sent and in which
 * order, while `shown` gives what the user would see at that moment. `settle` lets waiting steps
 * run on, so a question has to be out before its entry in `open` can be answered.
 */
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { settle } from '@/testing/answers';

import { createEditedCopy } from './editedCopy';

/** A copy of a list of words; each edit adds one, and its answer is the server's whole list. */
function newCopy() {
  let shown: string[] = [];
  const copy = createEditedCopy<string[]>([], (words) => (shown = words));
  const open: Record<string, { answer(words: string[]): void; fail(): void }> = {};
  const asked: string[] = [];
  const ask = (name: string) => () => {
    asked.push(name);
    return new Promise<string[]>((resolve, reject) => {
      // A second question of the same name replaces the first one's entry, so after a repeated
      // read `open.read` answers the newer one.
      open[name] = { answer: resolve, fail: () => reject(new Error(name)) };
    });
  };
  const accept = (_: string[], answer: string[]) => answer;
  return {
    add: (word: string, subject = 'list') =>
      copy.edit({ subject, change: (words) => [...words, word], save: ask(word), accept }),
    // A read only changes what the server is known to have; without `show` the new words would not
    // be displayed.
    read: (subject?: string) => copy.read({ name: 'read', subject, ask: ask('read') }, accept).finally(copy.show),
    bring: copy.bring,
    shown: () => shown.join(' '),
    asked,
    open,
  };
}

it('shows edits at once, saves them one after another, and leaves out only the one that failed', async () => {
  const { add, shown, asked, open } = newCopy();
  const edits = [add('a'), add('b'), add('c')];
  expect(shown()).toBe('a b c');
  await settle();
  expect(asked).toEqual(['a']);

  open.a!.answer(['a', 'elsewhere']);
  await edits[0];
  // The answer replaces the saved list, and the changes of b and c run again on top of it. When b
  // fails, its change is left out and c is applied straight to "a elsewhere".
  expect(shown()).toBe('a elsewhere b c');
  await settle();
  open.b!.fail();
  await expect(edits[1]).rejects.toThrow('b');
  expect(shown()).toBe('a elsewhere c');
  await settle();
  open.c!.answer(['a', 'elsewhere', 'c']);
  await edits[2];
  expect(shown()).toBe('a elsewhere c');
});

it('lets edits of different things reach the server side by side', async () => {
  const { add, asked } = newCopy();
  void add('a', 'one');
  void add('b', 'two');
  await settle();
  expect(asked).toEqual(['a', 'b']);
});

it('sends nothing in the name of who has signed in while an edit waited for its turn', async () => {
  const { add, asked, open } = newCopy();
  const edits = [add('a'), add('b')];
  await settle();
  // Edit a has already been sent, so its answer still counts. Edit b remembered the earlier viewer
  // when it was made, and is stopped before it is sent.
  resetInMemoryAccountState();
  open.a!.answer(['a']);
  await edits[0];
  await expect(edits[1]).rejects.toThrow('The signed-in account has changed.');
  expect(asked).toEqual(['a']);
});

describe('an answer', () => {
  it('is asked for once the running edits are over', async () => {
    const { add, read, shown, asked, open } = newCopy();
    const edit = add('a');
    const reading = read('list');
    // Concerns another subject, so the read doesn't wait for it. It is never answered here, which
    // is why "other" still lies over the fresh list at the end.
    void add('other', 'other');
    await settle();
    expect(asked).toEqual(['a', 'other']);
    open.a!.answer(['a']);
    await edit;
    await settle();
    open.read!.answer(['a', 'b']);
    await reading;
    expect(shown()).toBe('a b other');
  });

  it.each([
    ['an edit has overtaken', 'fails'],
    ['an edit has overtaken', 'is saved'],
  ])('that %s is asked for again when that %s', async (_, outcome) => {
    const { add, read, shown, asked, open } = newCopy();
    const reading = read();
    await settle();
    const edit = add('a').catch(() => {});
    // The edit came after the question had left, so this answer is thrown away and "old" never
    // shows. The next question waits until the edit is over, whether saved or failed.
    open.read!.answer(['old']);
    await settle();
    expect(shown()).toBe('a');
    if (outcome === 'fails') open.a!.fail();
    else open.a!.answer(['a']);
    await edit;
    await settle();
    expect(asked).toEqual(['read', 'a', 'read']);
    open.read!.answer(['new']);
    expect(await reading).toEqual(['new']);
    expect(shown()).toBe('new');
  });

  it('is asked for again for who came later and may know of a change', async () => {
    const { read, asked, open } = newCopy();
    // With no edit running, the first read sends its question at once, so even the second counts
    // as a later one. However many join, a single further question serves them all.
    const readings = [read(), read()];
    await settle();
    readings.push(read());
    open.read!.answer(['old']);
    await settle();
    open.read!.answer(['new']);
    expect(await Promise.all(readings)).toEqual([['new'], ['new'], ['new']]);
    expect(asked).toHaveLength(2);
  });

  it('that was on its way takes nothing back of what was brought in meanwhile', async () => {
    const { bring, read, shown, open } = newCopy();
    const reading = read();
    await settle();
    bring((words) => [...words, 'brought']);
    expect(shown()).toBe('brought');
    // The answer replaces the list that "brought" was added to, so the change is applied once more
    // on top of it.
    open.read!.answer(['old']);
    await reading;
    expect(shown()).toBe('old brought');
  });
});
