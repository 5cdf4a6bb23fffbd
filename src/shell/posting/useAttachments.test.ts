/*
 * Drives the hook through a pick of three photos whose resizing the test holds back and releases
 * one at a time. The hook's list lives in a small wrapper component, and `shown` records each list
 * the hook asks for, so the test sees both the order of the work and what is still added after an
 * unmount.
 */
import { act, renderHook } from '@testing-library/react';
import { useState } from 'react';

import { pickMedia } from '@/native/mediaPicker';
import { photoResizer } from '@/native/photoResizer';
import { settle } from '@/testing/answers';

import type { ShareAttachment } from './attachments';
import { useAttachments } from './useAttachments';

jest.mock('@/native/mediaPicker', () => ({ requestLibraryAccess: async () => true, pickMedia: jest.fn() }));

it('shows each photo as soon as it is small, and adds none to a post that was left meanwhile', async () => {
  const media = ['a', 'b', 'c'].map((uri) => ({ type: 'image' as const, uri }));
  jest.mocked(pickMedia).mockResolvedValue({ media, tooLong: 0, unreadable: [] });
  const done: (() => void)[] = [];
  // A resize hangs until its entry in `done` is called, so `done.length` counts the resizes begun.
  jest.spyOn(photoResizer, 'resize').mockImplementation(async (uri) => {
    await new Promise<void>((resolve) => done.push(resolve));
    return { uri: `small ${uri}`, width: 4, height: 3 };
  });
  const shown: string[][] = [];
  const { result, unmount } = renderHook(() => {
    const [attachments, setAttachments] = useState<readonly ShareAttachment[]>([]);
    return useAttachments('post', attachments, (change) => {
      shown.push(change(attachments).map(({ uri }) => uri));
      setAttachments(change);
    });
  });
  const finish = (index: number) =>
    act(async () => {
      done[index]!();
      await settle();
    });
  await act(async () => {
    void result.current.add();
    await settle();
  });
  expect([result.current.isPicking, done.length]).toEqual([true, 1]);
  await finish(0);
  expect(result.current.attachments).toMatchObject([{ uri: 'small a' }]);
  unmount();
  await finish(1);
  // Photo b became small after the unmount and was dropped, and the loop ended there, so c was
  // never begun.
  expect([shown, done.length]).toEqual([[['small a']], 2]);
});
