import { location } from '@/native/location';
import type { TakeFix } from '@/native/location/types';

/** Shows the runner before the start whether the phone knows where it is. Gives what ends it. */
export function previewLocation(onFix: TakeFix): () => void {
  let isWanted = true;
  const watch = location.watch('high', (fix) => {
    if (isWanted) onFix(fix);
  });
  watch.catch((error: unknown) => console.warn('The position can not be shown', error));
  return () => {
    isWanted = false;
    watch.then((end) => end()).catch(() => {});
  };
}
