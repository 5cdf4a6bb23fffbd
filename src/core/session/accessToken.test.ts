/*
 * Feeds hand-made tokens to both readers of the user id. The first must give the id in the type it
 * was written in, the second only a number above 0, and unreadable tokens must give null instead
 * of throwing.
 */
import { numericViewerId, viewerIdFromToken } from './accessToken';

/**
 * Only the middle part is read, so the other two can be plain words.
 */
const tokenOf = (payload: unknown) => `head.${Buffer.from(JSON.stringify(payload)).toString('base64url')}.signature`;

it.each([
  [tokenOf({ user_id: 42 }), 42, 42],
  [tokenOf({ user_id: '42' }), '42', 42],
  [tokenOf({ user_id: null, sub: '7' }), '7', 7],
  // Its letters need the two characters that base64url writes differently, and more than one byte each.
  [tokenOf({ name: 'Jürgen 🏃 ÿþ>>>???', user_id: 3 }), 3, 3],
  [tokenOf({ sub: 'ana' }), 'ana', null],
  [tokenOf({ user_id: 0 }), 0, null],
  [tokenOf({ user_id: { id: 1 } }), null, null],
  [tokenOf(null), null, null],
  [tokenOf({}), null, null],
  ['head.%%%.signature', null, null],
  ['opaque', null, null],
  ['', null, null],
  [null, null, null],
])('%s', (token, id, numericId) => {
  expect(viewerIdFromToken(token)).toBe(id);
  expect(numericViewerId(token)).toBe(numericId);
});
