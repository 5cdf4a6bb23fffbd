/*
 * Runs `useForm` in a small recipe form, together with the kept drafts beneath it, on fakes for
 * the device's storage and for another tab. Each test types something, then closes, reloads, saves
 * or changes the viewer, and checks what the fields show afterwards. The order of steps matters
 * throughout: drafts are read and written asynchronously, so `settle` has to run before a test
 * relies on what was loaded or stored.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { forgetRefusedSession, rememberRefusedSession } from '@/core/session/authFailure';
import { useAuthStore } from '@/core/session/store';
import { clearViewerCaches, prepareViewerCaches } from '@/core/session/viewerCaches';
import { storedItems } from '@/native/keyValue/fake';
import { otherTab } from '@/native/tabs/fake';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { DraftNote, FormInput, useForm } from '.';
import { useKeptForms } from './keptForms';

/** As far as the app reads it. */
const tokenOf = (id: number) => `.${btoa(JSON.stringify({ user_id: id }))}.`;
/**
 * Waits inside `act`, so that renders caused by the change of viewer are done before the test goes
 * on.
 */
const signIn = (id: number) => act(() => prepareViewerCaches(tokenOf(id)).then(() => settle()));
const endSession = () =>
  act(async () => {
    clearViewerCaches();
    await settle();
  });

/**
 * `opening` stands for what the server has. "Save" finishes the form, while "Keep saving" lets go
 * of one fixed snapshot, as if that had been sent a moment ago.
 */
function Recipe({ opening = '' }: { opening?: string }) {
  const recipe = useForm('recipe', { title: opening, servings: '4' });
  return (
    <>
      <DraftNote of={recipe} />
      <FormInput label="Title" value={recipe.form.title} onChangeText={(title) => recipe.change({ title })} />
      <FormInput
        label="Servings"
        value={recipe.form.servings}
        onChangeText={(servings) => recipe.change({ servings })}
      />
      <button onClick={recipe.finish}>Save</button>
      <button onClick={() => recipe.letGo({ title: 'Soup', servings: '4' })}>Keep saving</button>
    </>
  );
}

const valueOf = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value;
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * Renders the form, waits until its draft has been loaded, and returns what closes it.
 */
const open = async (opening?: string) => {
  const { unmount } = render(<Recipe opening={opening} />);
  await act(settle);
  return unmount;
};
/**
 * The event says nothing of the state by itself; `beforeEach` makes `visibilityState` answer
 * "hidden".
 */
const hide = () => act(() => void document.dispatchEvent(new Event('visibilitychange')));
/** The page goes, with all that isn't on the device. */
async function reload(close: () => void): Promise<void> {
  hide();
  close();
  // A copy, taken before `startOver`, so that what the device held can be put back for the next
  // visit.
  const left = [...storedItems];
  startOver();
  for (const [name, value] of left) storedItems.set(name, value);
}

beforeEach(async () => {
  startOver();
  useAuthStore.setState({ hasChecked: true });
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  await signIn(1);
});

// Nothing is left to be written when the next one begins.
afterEach(hide);

it('shows what was typed after Back and after a reload, over what has changed meanwhile', async () => {
  let close = await open();
  type('Title', 'Soup');
  // The draft is from this visit, so `isBack` is still false. Closing calls `leave`, which sets
  // it.
  expect(screen.queryByText('Draft restored')).toBeNull();
  close();
  close = await open();
  expect(valueOf('Title')).toBe('Soup');
  expect(screen.getByText('Draft restored')).toBeTruthy();
  await reload(close);
  render(<Recipe opening="Stew" />);
  // Typed before the device has answered, which is why `open` isn't used here. The loaded title
  // "Soup" and the new servings "6" must merge, and both lie over the opening "Stew".
  type('Servings', '6');
  await act(settle);
  expect([valueOf('Title'), valueOf('Servings')]).toEqual(['Soup', '6']);
});

it('goes with one tap, which can be taken back', async () => {
  let close = await open('Stew');
  type('Title', 'Soup');
  close();
  close = await open('Stew');
  fireEvent.click(screen.getByText('Discard'));
  expect(valueOf('Title')).toBe('Stew');
  fireEvent.click(screen.getByText('Undo'));
  expect(valueOf('Title')).toBe('Soup');
  close();
  close = await open('Stew');
  fireEvent.click(screen.getByText('Discard'));
  // `keep` writes only after the device has been read, so the discard needs a moment to get there
  // before the reload.
  await act(settle);
  await reload(close);
  await open('Stew');
  expect(valueOf('Title')).toBe('Stew');
});

it('lets go what was saved, and shows it until the form has closed', async () => {
  let close = await open();
  type('Title', 'Soup');
  type('Servings', '6');
  // The snapshot is title "Soup" and servings "4". The title equals what was typed and is let go,
  // so the opening shows again; servings "6" differs and stays.
  fireEvent.click(screen.getByText('Keep saving'));
  // Typed while the server was saving.
  expect([valueOf('Title'), valueOf('Servings')]).toEqual(['', '6']);
  fireEvent.click(screen.getByText('Save'));
  // The draft is already empty here: `finish` holds the last fields in the component's own state,
  // which the reload then takes away.
  expect(valueOf('Servings')).toBe('6');
  await act(settle);
  await reload(close);
  close = await open();
  expect(valueOf('Servings')).toBe('4');
});

it('shows what is typed in another tab, and keeps it beside its own', async () => {
  // The topic ends in the prefix of `keptForms.ts` and the name of the form, so both tabs have to
  // agree on them.
  const topic = 'drafts:form.v1:recipe';
  const typeThere = (subject: string, typed: object) =>
    act(() => otherTab.tell(topic, { viewer: 'user:1', subject, draft: { typed, isBack: false } }));
  let close = await open();
  type('Title', 'Soup');
  await act(settle);
  const draft = { typed: { title: 'Soup' }, isBack: false };
  expect(otherTab.heard.at(-1)).toEqual({ topic, message: { viewer: 'user:1', subject: '', draft } });
  typeThere('stew', { title: 'Stew' });
  // A message replaces the whole draft of its subject, so the title has to be sent along with the
  // servings.
  typeThere('', { title: 'Soup', servings: '2' });
  expect(valueOf('Servings')).toBe('2');
  // Typing here builds on the draft as the other tab left it, so servings "2" must survive.
  type('Title', 'Good soup');
  await act(settle);
  await reload(close);
  close = await open();
  expect([valueOf('Title'), valueOf('Servings')]).toEqual(['Good soup', '2']);
  // A draft about another subject is kept, though no form that is open shows it.
  expect(useKeptForms.getState().forms.recipe?.stew?.typed).toEqual({ title: 'Stew' });
  // Saved there.
  act(() => otherTab.tell(topic, { viewer: 'user:1', subject: '', draft: null }));
  // A null draft empties a form that is open as well, and the opening shows again.
  expect(valueOf('Title')).toBe('');
  close();
});

it('keeps every note of a long journey without reception', async () => {
  const notes = Array.from({ length: 60 }, (_, day) => String(day));
  // No form is rendered: the store is called directly, 60 times before the device has answered
  // once.
  for (const day of notes) useKeptForms.getState().keep('note', day, { title: `Day ${day}` });
  await act(settle);
  await reload(() => {});
  await act(() => useKeptForms.getState().load('note'));
  // Keys that look like whole numbers are listed in ascending order, so they can be compared with
  // `notes` as they are.
  expect(Object.keys(useKeptForms.getState().forms.note!)).toEqual(notes);
});

// Each row gives what happens before the session ends, who signs in next, and the title that the
// first person finds in the end.
it.each([
  ['a sign-out', async () => {}, 1, ''],
  ['a session that the server refused', rememberRefusedSession, 1, 'Soup'],
  ['somebody else who signs in after that', rememberRefusedSession, 2, ''],
])('after %s', async (_, before, next, expected) => {
  const close = await open();
  type('Title', 'Soup');
  await act(settle);
  hide();
  close();
  await before();
  await endSession();
  // The sign-in page shows, and is loaded again.
  await forgetRefusedSession();
  // Ending the session once more while nobody is signed in must not cost the draft: the second row
  // still expects "Soup".
  await endSession();
  await signIn(next);
  // In the third row the first person comes back after somebody else, and the draft must be gone
  // by then.
  await signIn(1);
  const closeAgain = await open();
  expect(valueOf('Title')).toBe(expected);
  // A sign-out by hand takes it along.
  closeAgain();
  // This time no refusal is remembered first, so even the draft that survived in the second row
  // goes.
  await endSession();
  await signIn(1);
  await open();
  expect(valueOf('Title')).toBe('');
});
