import { setActiveViewerScope } from '../session/viewer';
import { extensionOf, mediaCacheKeyForUrl } from './cacheKey';

beforeEach(() => setActiveViewerScope(7));

it.each([
  ['https://h.test/media/a.jpg?b=2&Signature=x&a=1', 'user:7::https://h.test/media/a.jpg?a=1&b=2'],
  ['https://h.test/a.jpg?EXPIRES=1&X-Amz-Date=2&x-goog-id=3&Key-Pair-Id=4&token=5', 'user:7::https://h.test/a.jpg'],
  ['https://h.test/a.jpg?a=2&a=1&q=x%20y', 'user:7::https://h.test/a.jpg?a=1&a=2&q=x+y'],
  ['HTTP://me:secret@H.test:80/a.jpg#top', 'user:7::http://h.test/a.jpg'],
  ['http://h.test:4000/a.jpg', 'user:7::http://h.test:4000/a.jpg'],
  ['media/a.jpg?token=1#top', 'user:7::media/a.jpg?token=1'],
])('keeps %s under %s', (address, key) => expect(mediaCacheKeyForUrl(address)).toBe(key));

it.each([
  ['https://h.test/a.JPEG?size=small.png', '.jpeg'],
  ['https://h.test/a.png#b.gif', '.png'],
  ['https://h.test/a.webmanifest2', '.bin'],
  ['https://h.test/a', '.bin'],
  ['https://h.test', '.test'],
])('the ending of %s is %s', (address, ending) => expect(extensionOf(address, '.bin')).toBe(ending));
