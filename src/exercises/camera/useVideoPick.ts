import { pickVideo } from '@/native/mediaPicker';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';
import { pickFor, useLostPick } from '@/shell/lostPick';
import { useWork } from '@/shell/useWork';

import { keepVideo } from './keptVideo';

/**
 * Lets somebody choose a video of the device. `place` names what it is for, see `useLostPick`. `take` gets the address of
 * a copy that stays; what it rejects with is said like any other failure.
 */
export function useVideoPick(place: string, take: (uri: string, fileName: string) => unknown) {
  const { isBusy: isPicking, run } = useWork({ alert: 'Failed to upload video' });
  const keep = async (picked: PickedFile) => {
    const { uri, fileName = uri.slice(uri.lastIndexOf('/') + 1) } = picked;
    const copy = await keepVideo(uri, fileName);
    forgetPicked(picked);
    await take(copy, fileName);
  };
  useLostPick(place, ([picked]) => void run(() => keep(picked!)));
  const pick = async () => {
    const picked = await pickFor(place, () => pickVideo({ editing: true }));
    if (picked) await keep(picked);
  };
  return { isPicking, pick: () => void run(pick) };
}
