/*
 * Importing this module is enough to tie the comment store to the viewer's name, the clearing of
 * viewer caches and the kept inputs.
 */
import { useProfileStore } from '@/core/profile/store';
import { registerViewerCache } from '@/core/session/viewerCaches';

import { keptInputs } from './keptInputs';
import { useCommentStore } from './store';

useProfileStore.subscribe(({ username }, before) => {
  if (username && username !== before.username) useCommentStore.getState().refreshPendingCommentAuthors();
});
registerViewerCache(keptInputs.forget);
// Without an input, the key's entry is removed.
keptInputs.follow((key, input) =>
  useCommentStore.setState(({ inputs: { [key]: _, ...others } }) => ({
    inputs: input ? { ...others, [key]: input } : others,
  })),
);
