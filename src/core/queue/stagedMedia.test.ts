/*
 * Runs staging, discarding and pruning against a fake file system and a fake second tab. Files,
 * folders and the write failure are reset before each test, but the module's own set of ids in use
 * is not, so the pruning test relies on ids that no other test stages.
 */
import { device, storedFiles, storedFolders } from '@/native/files/fake';
import { otherTab } from '@/native/tabs/fake';

import { discardOutboxMedia, followStaging, pruneOrphanOutboxMedia, stageOutboxMedia } from './stagedMedia';

const FOLDER = 'file:///documents/social-outbox/';
const PICKED = 'file:///cache/picked';

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  storedFiles.clear();
  storedFolders.clear();
  storedFiles.set(PICKED, new Uint8Array([1]));
  device.onWrite = undefined;
});

it.each([
  [{ filename: 'My film.v2.MOV', mimeType: 'video/mp4' }, '.MOV'],
  [{ filename: '.hidden', mimeType: 'video/mp4' }, '.mp4'],
  [{ filename: 'dot.', mimeType: 'image/heic; q=1' }, '.heic'],
  [{ filename: 'a.b/../../c?d' }, '.jpg'],
  [{ type: 'video' }, '.mp4'],
  [{ type: 'image', filename: null, mimeType: null }, '.jpg'],
])('stages %j with the extension %s', async (media, extension) => {
  const [staged] = await stageOutboxMedia('local:1', [{ id: 'a', uri: PICKED, ...media }]);
  expect(staged?.uri).toBe(`${FOLDER}local:1/a${extension}`);
  expect(storedFiles.get(staged!.uri!)).toEqual(new Uint8Array([1]));
});

it('goes on with the picked file where the device has no room for a copy', async () => {
  device.onWrite = new Error('full');
  const attachments = [{ id: 'a', uri: PICKED }, { id: 'b' }];
  expect(await stageOutboxMedia('local:1', attachments)).toEqual(attachments);
});

it('prunes what neither a queued post nor one that is being written needs', async () => {
  const stop = followStaging();
  for (const id of ['queued', 'forgotten', 'elsewhere']) storedFolders.add(`${FOLDER}${id}/`);
  // Reaches the module only because `followStaging` already listens; without that, this folder
  // would be pruned like `forgotten`.
  otherTab.tell('outbox-media', 'elsewhere');
  await stageOutboxMedia('staged', [{ id: 'a', uri: PICKED }]);
  await stageOutboxMedia('sent', [{ id: 'a', uri: PICKED }]);
  await discardOutboxMedia('sent');
  await pruneOrphanOutboxMedia(['queued']);
  expect([...storedFolders].sort()).toEqual([
    FOLDER,
    ...['elsewhere', 'queued', 'staged'].map((id) => `${FOLDER}${id}/`),
  ]);
  stop();
});
