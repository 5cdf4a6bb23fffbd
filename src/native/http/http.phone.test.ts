import { storedFiles } from '@/native/files/fake';

// The other tests speak to the service by other means.
const { sendHttp } = jest.requireActual<typeof import('.')>('.');

/** What React Native makes of a broken line, and of a file that it can't read. */
class LostRequest {
  upload = {};
  onerror?: () => void;
  open() {}
  send() {
    this.onerror!();
  }
}

test('a form whose file is gone is no lack of reception', async () => {
  Object.assign(globalThis, { XMLHttpRequest: LostRequest });
  const file = { uri: 'file:///cache/me.jpg', name: 'avatar.jpg', type: 'image/jpeg' };
  const send = () =>
    sendHttp({ method: 'POST', url: 'https://a.test/', headers: {}, body: { parts: [{ name: 'avatar', file }] } });
  await expect(send()).rejects.toThrow('The file "avatar.jpg" can\'t be read.');
  storedFiles.set(file.uri, new Uint8Array(1));
  await expect(send()).rejects.toMatchObject({ reason: 'network' });
});
