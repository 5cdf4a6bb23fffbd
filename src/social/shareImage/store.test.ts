/*
 * Runs the sticker preferences through a fake key-value store: loading, mending, changing and
 * writing back, then turning them into sticker options.
 */
import { storedItems } from '@/native/keyValue/fake';

import { toStickerOptions, useStickerPrefsStore } from './store';

it('begins with the last look, puts right what it doesn’t know, and stores all of it', async () => {
  const stored = { colorKey: 'pink', lineWeight: 'fat', variant: 'elevation', layout: 'diagonal', showTime: false };
  storedItems.set('stickerPrefs.v1', JSON.stringify(stored));
  await useStickerPrefsStore.getState().load();
  useStickerPrefsStore.getState().set({ colorKey: 'cyan' });
  // The text is compared as a whole, so the order of the keys counts too. The unknown line weight
  // and layout have given way to defaults, and fields that were not stored are filled in.
  expect(storedItems.get('stickerPrefs.v1')).toBe(
    '{"colorKey":"cyan","showTime":false,"showPace":true,"showPr":true,"lineWeight":"standard","variant":"elevation","layout":"vertical","routeOnly":false}',
  );
  const prefs = useStickerPrefsStore.getState();
  expect(toStickerOptions(prefs).accent).toBe('#53D8FF');
  expect(toStickerOptions({ ...prefs, colorKey: 'auto' }).accent).toBeNull();
});
