import { files } from '@/native/files';

import type { PickedFile } from './types';

/** What was picked takes room on the phone, and in the page's memory, until nobody needs it any more. */
export const forgetPicked = (picked: Pick<PickedFile, 'uri'> | null): void =>
  void (picked && files.delete(picked.uri).catch(() => {}));
