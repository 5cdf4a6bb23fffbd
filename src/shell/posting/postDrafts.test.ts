/*
 * Takes drafts through writing, leaving the app, being killed and starting again, with fake stores
 * in the device's place. `restart` clears the memory but keeps the stored items and the copied
 * files, so what a test finds after it has come from there.
 */
import { useAuthStore } from '@/core/session/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { storedFiles } from '@/native/files/fake';
import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { toAttachment } from './attachments';
import { forgetPosts } from './keptPosts';
import { usePostDrafts } from './postDrafts';

const draftOf = (subject: string) => usePostDrafts.getState().drafts[subject];
const write = (caption: string, subject = 'post') => usePostDrafts.getState().change(subject, () => ({ caption }));
const leaveApp = () => document.dispatchEvent(new Event('visibilitychange'));

const pick = (name: string) => {
  const uri = `file:///picked/${name}`;
  // The content is the file's own name, so that a copy can be told from another later.
  storedFiles.set(uri, new TextEncoder().encode(name));
  return toAttachment({ type: 'image', uri, fileName: name, width: 4, height: 3 }, 0);
};

/** The app was killed, and what a picker gave is gone. */
async function restart(viewer = 1): Promise<void> {
  for (const uri of storedFiles.keys()) if (uri.includes('/picked/')) storedFiles.delete(uri);
  // The items are copied before the reset and put back after it, so nothing that the reset writes
  // or removes counts: a killed app gets no chance to tidy up.
  const left = [...storedItems];
  resetInMemoryAccountState();
  setActiveViewerScope(viewer);
  storedItems.clear();
  for (const [name, value] of left) storedItems.set(name, value);
  await usePostDrafts.getState().load();
}

beforeEach(() => {
  startOver();
  setActiveViewerScope(1);
  useAuthStore.setState({ hasChecked: true });
  // `leaveApp` only sends the event; whoever hears it and asks for the state has to be told that
  // the page is hidden.
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
});

it('brings back text and photos until they are posted', async () => {
  write('Windy');
  const [first, second] = [pick('a.png'), pick('b.png')];
  usePostDrafts.getState().change('post', () => ({ attachments: [first, second] }));
  // Both photos get their copies before the next change drops the first.
  await settle();
  usePostDrafts.getState().change('post', () => ({ attachments: [second] }));
  leaveApp();
  await settle();
  await restart();
  expect(draftOf('post')).toMatchObject({ caption: 'Windy', attachments: [{ id: second.id }] });
  const { uri } = draftOf('post')!.attachments[0]!;
  expect(new TextDecoder().decode(storedFiles.get(uri))).toBe('b.png');

  usePostDrafts.getState().forget('post');
  await settle();
  await restart();
  expect(draftOf('post')).toBeUndefined();
  expect([...storedFiles.keys()]).toEqual([]);
});

it('loses neither a draft nor what somebody types before the device has given it', async () => {
  write('Windy');
  const photo = pick('a.png');
  usePostDrafts.getState().change('post', () => ({ attachments: [photo] }));
  write('Hills', 'run:1');
  await settle();
  leaveApp();
  // Not awaited: `restart` runs without a pause until `load` has begun to read, so Sunny counts as
  // written meanwhile and is joined below Windy.
  const isRead = restart();
  write('Sunny');
  await isRead;
  const expectBoth = () => {
    expect(draftOf('post')).toMatchObject({ caption: 'Windy\nSunny', attachments: [{ id: photo.id }] });
    expect(draftOf('run:1')?.caption).toBe('Hills');
  };
  expectBoth();
  // The joined draft has to be on the device too, and reading it again must not add Sunny twice.
  leaveApp();
  await restart();
  expectBoth();
});

it('shows it to nobody else, and goes with the session', async () => {
  write('Windy');
  leaveApp();
  // Viewer 2 sees nothing, yet the draft stays stored for viewer 1.
  await restart(2);
  expect(draftOf('post')).toBeUndefined();
  await restart();
  expect(draftOf('post')?.caption).toBe('Windy');
  // What an earlier session has left is cleared away late.
  await forgetPosts();
  await restart();
  expect(draftOf('post')?.caption).toBe('Windy');
  // With no viewer active the draft is nobody's present work, so the same call now removes it.
  setActiveViewerScope(null);
  await forgetPosts();
  await restart();
  expect(draftOf('post')).toBeUndefined();
});
