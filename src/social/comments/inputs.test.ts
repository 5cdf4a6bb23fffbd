import { useAuthStore } from '@/core/session/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useCommentStore } from './store';

const texts = () => Object.entries(useCommentStore.getState().inputs).map(([key, { text }]) => `${key}: ${text}`);
const write = (text: string, key: string) => useCommentStore.getState().setInput(key, { text });

/** The page was loaded again, right after what was written had reached the device. */
function restart(): Promise<void> {
  document.dispatchEvent(new Event('visibilitychange'));
  const left = [...storedItems];
  resetInMemoryAccountState();
  setActiveViewerScope(1);
  storedItems.clear();
  for (const [name, value] of left) storedItems.set(name, value);
  return useCommentStore.getState().loadInputs();
}

it('loses neither a draft nor what somebody types before the device has given it', async () => {
  startOver();
  useAuthStore.setState({ hasChecked: true });
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  write('Windy', 'post:1');
  write('Hills', 'post:2');
  await settle();
  const isRead = restart();
  write('Sunny', 'post:1');
  await isRead;
  expect(texts().sort()).toEqual(['post:1: Windy\nSunny', 'post:2: Hills']);
  await restart();
  expect(texts().sort()).toEqual(['post:1: Windy\nSunny', 'post:2: Hills']);
});
