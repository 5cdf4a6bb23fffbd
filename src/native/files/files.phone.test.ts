import { deleteAsync } from 'expo-file-system/legacy';

// What the phone's library does on a line that breaks halfway.
jest.mock('expo-file-system/legacy', () => ({
  downloadAsync: () => new Promise(() => {}),
  createDownloadResumable: () => ({
    downloadAsync: jest.fn().mockRejectedValue(new Error('unexpected end of stream')),
    cancelAsync: async () => {},
  }),
  deleteAsync: jest.fn(async () => {}),
}));

test('a download whose line breaks halfway fails, and leaves nothing behind', async () => {
  // All other tests have a stand-in for it.
  const { files } = jest.requireActual<typeof import('.')>('.');
  const ended = files.download('https://a.test/voice', 'file:///voice').catch(({ message }: Error) => message);
  const wait = new Promise((resolve) => setTimeout(resolve, 100, 'still waiting'));
  expect(await Promise.race([ended, wait])).toBe('unexpected end of stream');
  expect(deleteAsync).toHaveBeenCalledWith(expect.stringMatching(/^file:\/\/\/voice\..*part$/), expect.anything());
});
