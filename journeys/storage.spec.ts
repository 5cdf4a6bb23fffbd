/*
 * Writes two files into the browser's private file system and fetches them back by address through
 * the service worker, whole and in parts. Everything runs inside one `evaluate`, and the answers
 * come back as plain lists to be compared at once.
 */
import { expect, test } from './support/test';

test(
  'shows pictures and parts of films that lie on the device',
  { tag: '@device' },
  async ({ page, expectProblem }) => {
    expectProblem(/404|416/);
    await page.goto('/');
    const shown = await page.evaluate(async () => {
      // A first visit is not controlled by the worker yet, and its requests would pass it by. The
      // listener stands before `register`, so the change cannot be missed.
      const controlled = new Promise((resolve) =>
        navigator.serviceWorker.addEventListener('controllerchange', resolve),
      );
      await navigator.serviceWorker.register('/sw.js');
      if (!navigator.serviceWorker.controller) await controlled;

      const store = async (name: string, content: Blob) => {
        let folder = await navigator.storage.getDirectory();
        // The umlaut, the ß and the space in "film 1.mp4" are percent-encoded in the address, so
        // the worker has to decode it to find the file.
        for (const step of ['device', 'cache', 'größte'])
          folder = await folder.getDirectoryHandle(step, { create: true });
        // `pipeTo` closes the writable at its end, and only then does the file have its content.
        await content.stream().pipeTo(await (await folder.getFileHandle(name, { create: true })).createWritable());
      };
      const ask = async (name: string, range?: string) => {
        const answer = await fetch(`/device/cache/größte/${name}`, { headers: range ? { range } : {} });
        const { headers } = answer;
        return [answer.status, headers.get('content-type'), headers.get('content-range'), await answer.text()];
      };

      await store('film 1.mp4', new Blob(['0123456789']));
      await store('picture.svg', new Blob(['<svg xmlns="http://www.w3.org/2000/svg" width="30" height="20"/>']));
      const picture = new Image();
      picture.src = '/device/cache/größte/picture.svg';
      await picture.decode();
      return {
        width: picture.naturalWidth,
        whole: await ask('film 1.mp4'),
        part: await ask('film 1.mp4', 'bytes=2-4'),
        end: await ask('film 1.mp4', 'bytes=-3'),
        beyond: await ask('film 1.mp4', 'bytes=10-'),
        missing: await ask('film 2.mp4'),
      };
    });
    // Ranges include both ends: of ten bytes, 2-4 gives "234" and -3 the last three, 7 to 9. The
    // last byte is number 9, so a range from 10 is refused with 416 and the full size.
    expect(shown).toEqual({
      width: 30,
      whole: [200, 'video/mp4', null, '0123456789'],
      part: [206, 'video/mp4', 'bytes 2-4/10', '234'],
      end: [206, 'video/mp4', 'bytes 7-9/10', '789'],
      beyond: [416, null, 'bytes */10', ''],
      missing: [404, null, null, ''],
    });
  },
);
