/*
 * Carries out what a sheet offers for a picture: the phone's own sharing, the gallery and an
 * Instagram story. Each action hands its steps to begin, which lets one run at a time, shows it as
 * work and reports a failure. The picture is captured anew for each action and dropped if the
 * sheet was closed in the meantime. Successful sharing closes the sheet, while saving leaves it
 * open.
 */
import { useEffect, useRef, useState } from 'react';

import { logFailure } from '@/core/logFailure';
import { photoGallery } from '@/native/photoGallery';
import { shareFile } from '@/native/share';
import type { CapturedPicture } from '@/native/viewCapture/types';
import { appAlert } from '@/shell/dialog/appAlert';

import { shareToInstagramStory } from './instagram';

interface PictureActions {
  capture(): Promise<CapturedPicture>;
  onClose(): void;
}

type Work = 'sharing' | 'saving';

const notMade = () => appAlert('Could not create the image', 'Try again in a moment.');

/** What can be done with a picture: one thing at a time, and nothing any more once the sheet is closed. */
export function usePictureActions({ capture, onClose }: PictureActions) {
  const [work, setWork] = useState<Work | null>(null);
  // A ref, because work changes only with the next render and two quick taps would both still see
  // null.
  const isBusy = useRef(false);
  const isOpen = useRef(false);
  useEffect(() => {
    // Set here and not as the first value, so that it turns true again when React runs the cleanup
    // and the effect once more, as Strict Mode does in development.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  // Errors from steps end here and don't reach the caller, so isBusy is freed after a failure too.
  // Once the sheet is closed, a failure is neither logged nor shown.
  const begin = async (next: Work, steps: () => Promise<void>, tellFailure: () => void) => {
    // A second tap comes before the buttons are off.
    if (isBusy.current) return;
    isBusy.current = true;
    setWork(next);
    try {
      await steps();
    } catch (error) {
      if (isOpen.current) {
        logFailure('The picture of a run failed', error);
        tellFailure();
      }
    }
    isBusy.current = false;
    setWork(null);
  };

  const share = () =>
    begin(
      'sharing',
      async () => {
        const picture = await capture();
        if (!isOpen.current) return;
        const answer = await shareFile({ ...picture, mimeType: 'image/png' }, 'Share your run');
        if (!isOpen.current) return;
        if (answer === 'offered') onClose();
        else appAlert('Sharing unavailable', 'This device has no share sheet available.');
      },
      notMade,
    );

  const save = () =>
    begin(
      'saving',
      async () => {
        // Asked before the capture, so that a refusal costs no picture.
        if (!(await photoGallery.requestWrite())) {
          appAlert('Permission needed', 'Allow photo access to save the image to your gallery.');
          return;
        }
        const picture = await capture();
        if (!isOpen.current) return;
        await photoGallery.save(picture);
        appAlert('Saved', 'The image is in your gallery.');
      },
      () => appAlert('Could not save the image', 'Try again in a moment.'),
    );

  const shareToInstagram = (role: 'sticker' | 'background') =>
    begin(
      'sharing',
      async () => {
        const picture = await capture();
        if (!isOpen.current) return;
        // This answers false instead of throwing, which leaves notMade for a capture that failed.
        const hasOpened = await shareToInstagramStory(picture.uri, role);
        if (!isOpen.current) return;
        if (hasOpened) onClose();
        else appAlert('Could not open Instagram', 'Sharing the image normally instead works too.');
      },
      notMade,
    );

  return { work, share, save, shareToInstagram };
}
