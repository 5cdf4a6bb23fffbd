/*
 * Lets somebody pick media for a post, makes the photos small one by one and hands each to the
 * owner of the list through `onChange`. The hook keeps no list itself: it reads `attachments` and
 * asks for changes by passing functions. A fresh pick and one recovered by `useLostPick` both end
 * in `attach`, which also gathers what was left out and tells it in a single alert at the end.
 */
import { useEffect, useRef } from 'react';

import { pickMedia, requestLibraryAccess } from '@/native/mediaPicker';
import { keepToLength } from '@/native/mediaPicker/keepToLength';
import { cantRead, preparePhoto } from '@/native/mediaPicker/preparePhoto';
import type { MediaPick } from '@/native/mediaPicker/types';

import { appAlert } from '../dialog/appAlert';
import { pickFor, useLostPick } from '../lostPick';
import { useWork } from '../useWork';
import { MOST_ATTACHMENTS, toAttachment, withPicked, type ShareAttachment } from './attachments';

const LONGEST_VIDEO_S = 60;

type ChangeAttachments = (change: (attached: readonly ShareAttachment[]) => readonly ShareAttachment[]) => void;

/** A film is prepared when it is sent: that takes too long to wait for. */
async function prepare(item: ShareAttachment): Promise<ShareAttachment> {
  if (item.type === 'video') return item;
  const { id, type, uri, filename: fileName } = item;
  // The item is built anew from its id, its type and what `preparePhoto` gives; other fields of
  // the picked item are not carried over. The id has to stay, as `remove` finds items by it.
  return { id, type, ...(await preparePhoto({ uri, fileName })) };
}

/** Adds photos and a video to a post that is being written, and takes them out again. `place` tells apart the posts. */
export function useAttachments(place: string, attachments: readonly ShareAttachment[], onChange: ChangeAttachments) {
  const { isBusy: isPicking, run } = useWork({ alert: 'Not added' });
  const isLeft = useRef(false);
  useEffect(() => {
    // Set here and not only at creation, because React may run an effect again after its cleanup,
    // as Strict Mode does in development; the ref would otherwise stay true and nothing could be
    // added.
    isLeft.current = false;
    return () => void (isLeft.current = true);
  }, []);

  const attach = async (chosen: MediaPick) => {
    const picked = chosen.media.map(toAttachment);
    // The loop below skips the first `attachments.length` entries, so it relies on `fitting`
    // listing what was attached already before the newcomers.
    const { attachments: fitting, hasSkippedVideos, tooMany } = withPicked(attachments, picked);
    const unreadable = chosen.unreadable.map(toAttachment);
    let isAnyAdded = false;
    // One after the other, since a photo takes much memory until it is small. Each shows as soon as it is ready.
    for (const item of fitting.slice(attachments.length)) {
      // A photo that fails is noted as unreadable and gives undefined, so the loop goes on with
      // the next one.
      const ready = await prepare(item).catch(() => void unreadable.push(item));
      // The post may be discarded, or somebody else signed in.
      if (isLeft.current) return;
      if (!ready) continue;
      isAnyAdded = true;
      // Fitted again to the list of this moment, since items may have been removed while the photo
      // was prepared and the `attachments` seen by this call is from its start.
      onChange((attached) => withPicked(attached, [ready]).attachments);
    }
    const reasons = reasonsOf({ tooLong: chosen.tooLong, tooMany, unreadable });
    if (hasSkippedVideos) {
      const reason = 'Extra videos were skipped; you can attach up to four items with one video.';
      appAlert('One video per post', [reason, ...reasons].join(' '));
    } else if (reasons.length > 0) {
      appAlert(isAnyAdded ? 'Not everything was added' : 'Not added', reasons.join(' '));
    }
  };
  useLostPick(place, (media) => void run(() => attach(keepToLength(media, LONGEST_VIDEO_S))));

  const pick = async () => {
    // Counted before asking for access, so a full post opens neither the permission question nor
    // the picker.
    const room = MOST_ATTACHMENTS - attachments.length;
    if (room <= 0) return;
    if (!(await requestLibraryAccess())) {
      return appAlert('Permission needed', 'Allow photo-library access to attach photos or a video.');
    }
    await attach(await pickFor(place, () => pickMedia({ count: room, videoSeconds: LONGEST_VIDEO_S })));
  };

  return {
    attachments,
    isPicking,
    add: () => run(pick),
    remove: (id: string) => onChange((attached) => attached.filter((item) => item.id !== id)),
  };
}

export type Attachments = ReturnType<typeof useAttachments>;

/** Of more nobody reads the names. */
const MOST_NAMED = 6;

/**
 * Eight items give six names followed by "2 more". An item without a filename is called by its
 * type.
 */
function namesOf(items: readonly ShareAttachment[]): string {
  const names = items
    .slice(0, MOST_NAMED)
    .map(({ filename, type }) => filename ?? (type === 'video' ? 'a video' : 'a photo'));
  const others = items.length - names.length;
  return [...names, ...(others > 0 ? [`${others} more`] : [])].join(', ');
}

/**
 * `tooLong` is a bare count, so its sentence can't name the videos as the other two do.
 */
interface LeftOut {
  tooLong: number;
  tooMany: readonly ShareAttachment[];
  unreadable: readonly ShareAttachment[];
}

const reasonsOf = ({ tooLong, tooMany, unreadable }: LeftOut): string[] => [
  ...(tooMany.length > 0 ? [`A post has room for four photos or videos. Left out: ${namesOf(tooMany)}.`] : []),
  ...(tooLong > 0 ? [`A video can be ${LONGEST_VIDEO_S} seconds long at most.`] : []),
  ...(unreadable.length > 0 ? [cantRead(namesOf(unreadable))] : []),
];
