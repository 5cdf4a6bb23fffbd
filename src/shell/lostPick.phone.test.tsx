/*
 * Plays through a photo pick whose answer never comes, and checks who is handed the photo
 * afterwards. `pickFor` ties the pick to a place and the current viewer, and mounting
 * `useLostPick` asks the mocked library for what is pending.
 */
import { renderHook, waitFor } from '@testing-library/react-native';
import { launchImageLibraryAsync } from 'expo-image-picker';

import { useAuthStore } from '@/core/session/store';
import { setActiveViewerScope } from '@/core/session/viewer';
import { pickPhoto } from '@/native/mediaPicker';

import { pickFor, useLostPick } from './lostPick';

const mockPending: { found: object | null } = { found: null };
jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: jest.fn(),
  // As the library does it: it gives a result once.
  getPendingResultAsync: async () => {
    const { found } = mockPending;
    mockPending.found = null;
    return found;
  },
}));

const open = async (place: string) => {
  const take = jest.fn();
  renderHook(() => useLostPick(place, take));
  // The hook looks on its own time, and a call that must not happen can't be waited for, so both
  // outcomes get the same 50 ms.
  await new Promise((resolve) => setTimeout(resolve, 50));
  return take;
};
const photo = { uri: 'file:///cache/medal.jpg', type: 'image', width: 4, height: 3 };

test('a photo that was picked while Android ended the window reaches its place, once, and only its owner', async () => {
  useAuthStore.setState({ hasChecked: true });
  setActiveViewerScope(1);
  // This promise never settles, like one whose window has ended, so the pick below can't be
  // awaited.
  jest.mocked(launchImageLibraryAsync).mockReturnValueOnce(new Promise(() => {}));
  void pickFor('post', () => pickPhoto({ quality: 1 }));
  await waitFor(() => expect(launchImageLibraryAsync).toHaveBeenCalled());
  mockPending.found = { canceled: false, assets: [photo] };

  // The wrong place and the wrong viewer look first: neither may use up the photo, or its owner
  // would find nothing.
  expect(await open('avatar')).not.toHaveBeenCalled();
  setActiveViewerScope(2);
  expect(await open('post')).not.toHaveBeenCalled();
  setActiveViewerScope(1);
  expect(await open('post')).toHaveBeenCalledWith([expect.objectContaining({ uri: photo.uri, type: 'image' })]);
  // The library offers a photo again, but the place was served and no longer waits for one.
  mockPending.found = { canceled: false, assets: [photo] };
  expect(await open('post')).not.toHaveBeenCalled();
});

test('what has reached its place is not brought back', async () => {
  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce({ canceled: false, assets: [photo as never] });
  expect(await pickFor('post', () => pickPhoto({ quality: 1 }))).toMatchObject({ uri: photo.uri });
  mockPending.found = { canceled: false, assets: [photo] };
  expect(await open('post')).not.toHaveBeenCalled();
});
