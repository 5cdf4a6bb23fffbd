/*
 * Drives the hook with a faked gallery, share sheet and Instagram, and reads the outcome from the
 * calls made and the title of the open dialog. open() renders the hook with a capture that
 * succeeds, and a test replaces single answers where it needs a failure or a delay. beforeEach
 * puts the succeeding answers back, so the tests don't depend on their order.
 */
import { act, renderHook } from '@testing-library/react';

import { photoGallery } from '@/native/photoGallery';
import { shareFile } from '@/native/share';
import { socialShare } from '@/native/socialShare';
import { useDialogStore } from '@/shell/dialog/appAlert';

import { usePictureActions } from './usePictureActions';

jest.mock('@/native/photoGallery', () => ({ photoGallery: { requestWrite: jest.fn(), save: jest.fn() } }));
jest.mock('@/native/share', () => ({ shareFile: jest.fn() }));
jest.mock('@/native/socialShare', () => ({ socialShare: { shareSingle: jest.fn() } }));

const picture = { uri: 'file:///run.png', name: 'run.png' };
const gallery = jest.mocked(photoGallery);
const instagram = jest.mocked(socialShare!);

/**
 * actions stay those of the first render, like buttons that haven't been drawn again; current()
 * reads the latest render.
 */
function open() {
  const capture = jest.fn(async () => picture);
  const onClose = jest.fn();
  const { result, unmount } = renderHook(() => usePictureActions({ capture, onClose }));
  return { capture, onClose, actions: result.current, close: unmount, current: () => result.current };
}
const dialog = () => useDialogStore.getState().config?.title;

// resetAllMocks also drops the answers of the fakes, so they must be given again after it. The
// dialog store lives outside the hook and would otherwise keep the title from the test before.
beforeEach(() => {
  jest.resetAllMocks();
  useDialogStore.getState().close();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  gallery.requestWrite.mockResolvedValue(true);
  jest.mocked(shareFile).mockResolvedValue('offered');
});

it('saves to the gallery once, however often it is tapped, and stays open', async () => {
  const { actions, capture, onClose, current } = open();
  // All three calls start before the hook has rendered again, so the state can't stop the second
  // and third; the busy ref does.
  await act(() => Promise.all([actions.save(), actions.save(), actions.share()]));
  expect([capture, gallery.save, shareFile, onClose].map((call) => jest.mocked(call).mock.calls.length)).toEqual([
    1, 1, 0, 0,
  ]);
  expect(dialog()).toBe('Saved');
  expect(current().work).toBeNull();
});

it('takes no picture that the gallery would refuse', async () => {
  gallery.requestWrite.mockResolvedValue(false);
  const { actions, capture } = open();
  await act(actions.save);
  expect(capture).not.toHaveBeenCalled();
  expect(dialog()).toBe('Permission needed');
});

it('closes after sharing, and stays where there was nothing to share with', async () => {
  const { actions, onClose } = open();
  // Holds for the first share only; the second gets 'offered' from beforeEach.
  jest.mocked(shareFile).mockResolvedValueOnce('unavailable');
  await act(actions.share);
  expect(dialog()).toBe('Sharing unavailable');
  expect(onClose).not.toHaveBeenCalled();
  await act(actions.share);
  expect(onClose).toHaveBeenCalledTimes(1);
});

it('can be tried again after a failure', async () => {
  const { actions, capture, onClose } = open();
  // Each failure has to free the hook for the next try. Sharing and saving differ in the message
  // they show, which tells the two apart here.
  capture.mockRejectedValueOnce(new Error('no memory'));
  await act(actions.share);
  expect(dialog()).toBe('Could not create the image');
  gallery.save.mockRejectedValueOnce(new Error('no room'));
  await act(actions.save);
  expect(dialog()).toBe('Could not save the image');
  await act(actions.share);
  expect(onClose).toHaveBeenCalledTimes(1);
});

it('offers nothing any more once it is closed', async () => {
  const { actions, capture, onClose, close } = open();
  let give = () => {};
  // The picture is held back until give() is called, so that the sheet closes while the capture is
  // still under way.
  capture.mockReturnValueOnce(new Promise((resolve) => (give = () => resolve(picture))));
  let sharing = Promise.resolve();
  act(() => {
    sharing = actions.share();
  });
  close();
  give();
  await sharing;
  expect(shareFile).not.toHaveBeenCalled();
  expect(onClose).not.toHaveBeenCalled();
});

it('hands Instagram a sticker or a whole story, and says when it can’t', async () => {
  const { actions, onClose } = open();
  // shareToInstagramStory catches this and answers false, so the dialog is the one about Instagram
  // and not the one about creating the image.
  instagram.shareSingle.mockRejectedValueOnce(new Error('not installed'));
  await act(() => actions.shareToInstagram('sticker'));
  expect(dialog()).toBe('Could not open Instagram');
  expect(instagram.shareSingle.mock.lastCall![0]).toMatchObject({
    stickerImage: picture.uri,
    backgroundTopColor: '#1a1a1a',
    backgroundBottomColor: '#0d0d0d',
  });
  expect(onClose).not.toHaveBeenCalled();
  await act(() => actions.shareToInstagram('background'));
  expect(instagram.shareSingle.mock.lastCall![0]).toMatchObject({ backgroundImage: picture.uri });
  expect(onClose).toHaveBeenCalledTimes(1);
});
