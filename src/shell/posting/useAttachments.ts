import { pickMedia, requestLibraryAccess } from '@/native/mediaPicker';
import { keepToLength } from '@/native/mediaPicker/keepToLength';
import type { MediaPick } from '@/native/mediaPicker/types';

import { appAlert } from '../dialog/appAlert';
import { pickFor, useLostPick } from '../lostPick';
import { useWork } from '../useWork';
import { MOST_ATTACHMENTS, toAttachment, withPicked, type ShareAttachment } from './attachments';

const LONGEST_VIDEO_S = 60;

type ChangeAttachments = (change: (attached: readonly ShareAttachment[]) => readonly ShareAttachment[]) => void;

/** Adds photos and a video to a post that is being written, and takes them out again. `place` tells apart the posts. */
export function useAttachments(place: string, attachments: readonly ShareAttachment[], onChange: ChangeAttachments) {
  const { isBusy: isPicking, run } = useWork({ alert: 'Not added' });

  const attach = (chosen: MediaPick) => {
    const picked = chosen.media.map(toAttachment);
    onChange((attached) => withPicked(attached, picked).attachments);
    const { hasSkippedVideos, tooMany } = withPicked(attachments, picked);
    const reasons = reasonsOf(chosen, tooMany);
    if (hasSkippedVideos) {
      const reason = 'Extra videos were skipped; you can attach up to four items with one video.';
      appAlert('One video per post', [reason, ...reasons].join(' '));
    } else if (reasons.length > 0) {
      appAlert('Not everything was added', reasons.join(' '));
    }
  };
  useLostPick(place, (media) => attach(keepToLength(media, LONGEST_VIDEO_S)));

  const pick = async () => {
    const room = MOST_ATTACHMENTS - attachments.length;
    if (room <= 0) return;
    if (!(await requestLibraryAccess())) {
      return appAlert('Permission needed', 'Allow photo-library access to attach photos or a video.');
    }
    attach(await pickFor(place, () => pickMedia({ count: room, videoSeconds: LONGEST_VIDEO_S })));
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

function namesOf(items: readonly ShareAttachment[]): string {
  const names = items
    .slice(0, MOST_NAMED)
    .map(({ filename, type }) => filename ?? (type === 'video' ? 'a video' : 'a photo'));
  const others = items.length - names.length;
  return [...names, ...(others > 0 ? [`${others} more`] : [])].join(', ');
}

const reasonsOf = ({ tooLong, unreadable }: MediaPick, tooMany: readonly ShareAttachment[]): string[] => [
  ...(tooMany.length > 0 ? [`A post has room for four photos or videos. Left out: ${namesOf(tooMany)}.`] : []),
  ...(tooLong > 0 ? [`A video can be ${LONGEST_VIDEO_S} seconds long at most.`] : []),
  ...(unreadable > 0 ? ["Some files can't be shown on this device."] : []),
];
