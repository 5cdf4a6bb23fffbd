/*
 * Follows one owned copy through an overwrite by its owner and a change of viewer, against the
 * fake key-value storage.
 */
import { setActiveViewerScope } from '@/core/session/viewer';
import { storedItems } from '@/native/keyValue/fake';
import { startOver } from '@/testing/startOver';

import { createOwnedCopy } from './ownedCopy';

beforeEach(() => startOver());

it('is there at every moment of a change, and never for somebody else', async () => {
  const copy = createOwnedCopy('thing', 'thing.owner');
  await copy.write('first');
  // Watches the storage itself: a removal during the owner's overwrite would leave a moment
  // without any copy.
  const removals = jest.spyOn(storedItems, 'delete');
  await copy.write('second');
  expect(removals).not.toHaveBeenCalled();
  expect(await copy.read()).toBe('second');

  setActiveViewerScope(2);
  expect(await copy.read()).toBeNull();
  await copy.write('theirs');
  expect(await copy.read()).toBe('theirs');
  // The other viewer's write removed the first one's text, so coming back finds nothing.
  setActiveViewerScope(1);
  expect(await copy.read()).toBeNull();
  removals.mockRestore();
});
