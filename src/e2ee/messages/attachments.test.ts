/*
 * Sends attachments through encryption and opens them again, on fake files and fake downloads. The
 * helper send puts the ciphertext where a download will find it, and open asks for it as a
 * received message would. As the sender's device also keeps a plain copy, a test that wants a real
 * download has to remove that copy or ask for another file name. The last table checks the text of
 * notification previews.
 */
import { downloads, files, storedFiles } from '@/native/files/fake';
import { startOver } from '@/testing/startOver';

import { encryptMessageAttachment, materializeMessageAttachment } from './attachments';
import { MEDIA_FOLDER } from './mediaFolder';
import { notificationPreview } from './preview';

const URL = 'http://localhost/media/blob.bin';
const message = { conversationId: 'conversation-a', clientMessageId: 'client-a' };

beforeEach(() => {
  startOver();
  storedFiles.clear();
});

async function send(name = 'photo.JPEG', kind = 'image') {
  const uri = `${files.cacheFolder}draft`;
  await files.writeText(uri, 'picture');
  // 300 points are more than the 128 that a manifest takes.
  const draft = { uri, kind, name, waveform: new Array<number>(300).fill(1) };
  const { manifest, attachment } = await encryptMessageAttachment(draft, 'conversation-a', 'client-a');
  downloads.set(URL, { body: await files.readBytes(attachment.uri) });
  return manifest;
}
/**
 * Another name in `of` plays an attachment that was moved to a different message.
 */
const open = (attachment: object, of = message) =>
  materializeMessageAttachment({ ...of, payload: { attachment }, rawAttachment: { file_url: URL } });

it('opens a file once, without reception later on, and again when the system has removed it', async () => {
  const manifest = await send();
  expect(manifest).toMatchObject({ mimeType: 'application/octet-stream', size: 7, waveform: { length: 128 } });
  // Encrypting has already left the plain copy under this name, so both calls find it and download
  // nothing.
  const [first, second] = await Promise.all([open(manifest), open(manifest)]);
  expect(first).toEqual(second);
  expect(first!.uri).toBe(`${MEDIA_FOLDER}${manifest.blobId}.JPEG`);
  expect(await files.readText(first!.uri)).toBe('picture');

  downloads.clear();
  await open(manifest);
  await files.delete(first!.uri);
  // With the copy gone it has to be fetched again, and there is no download left to give it.
  await expect(open(manifest)).rejects.toThrow();
});

it('keeps nothing of a file that was changed, moved or lost', async () => {
  const manifest = await send();
  // As on the other person's device.
  await files.delete(`${MEDIA_FOLDER}${manifest.blobId}.JPEG`);
  const before = storedFiles.size;
  // The bytes are intact and pass the digest check, but they were sealed for client-a, so they do
  // not open under client-b.
  await expect(open(manifest, { ...message, clientMessageId: 'client-b' })).rejects.toThrow();
  const { body } = downloads.get(URL)!;
  // One byte more changes the digest, which is checked before anything is decrypted.
  downloads.set(URL, { body: Uint8Array.of(...(body as Uint8Array), 0) });
  await expect(open(manifest)).rejects.toThrow('Encrypted attachment integrity check failed.');
  downloads.set(URL, { status: 404, body: '' });
  await expect(open(manifest)).rejects.toThrow('Encrypted attachment download failed.');
  expect(storedFiles.size).toBe(before);
});

it("writes nothing outside of its folder, whatever the sender's names are", async () => {
  const manifest = await send();
  await expect(open({ ...manifest, blobId: '../../x' })).rejects.toThrow('no valid name');
  // What follows the last dot is "/b?c", and without the signs "bc" is left. No copy has that
  // ending, so this one is downloaded.
  const opened = await open({ ...manifest, name: 'a./../../b?c' });
  expect(opened!.uri).toBe(`${MEDIA_FOLDER}${manifest.blobId}.bc`);
});

// An empty name falls back on the kind. A name without a dot counts as a whole: "voice message"
// loses its space and is cut to 8 characters.
it.each([
  ['archive.tar.gz', 'pdf', 'gz'],
  ['', 'voice', 'm4a'],
  ['', 'image', 'bin'],
  ['voice message', 'voice', 'voicemes'],
])('gives "%s" (%s) the ending %s', async (name, kind, ending) => {
  expect((await open(await send(name, kind)))!.uri.split('.').pop()).toBe(ending);
});

const x = (length: number) => 'x'.repeat(length);
// The limit of 180 counts UTF-16 units, with the ellipsis as one of them, and no emoji is cut
// apart. 175 letters and a flag of 4 units make 179, so the first flag stays and the second goes.
it.each([
  [{ body: x(180) }, x(180)],
  [{ body: x(181) }, `${x(179)}…`],
  [{ body: `${x(178)}💪🏽 and more` }, `${x(178)}…`],
  [{ body: `${x(176)}👨‍👩‍👧 and more` }, `${x(176)}…`],
  [{ body: `${x(175)}🇩🇪🇫🇷 and more` }, `${x(175)}🇩🇪…`],
  [{ body: 'Look', kind: 'image' }, 'Look'],
  [{ body: '', kind: 'voice' }, '🎤 Sent a voice message'],
  [{ kind: 'shared_exercise' }, '\u{1F3CB}\uFE0F Shared an exercise'],
  [{ eventType: 'edit' }, 'Sent a message'],
])('previews %j', (payload, preview) => {
  expect(notificationPreview(payload)).toBe(preview);
});
