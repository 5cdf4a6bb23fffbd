import { useProfileStore } from '@/core/profile/store';

import { useCommentStore } from './store';

useProfileStore.subscribe(({ username }, before) => {
  if (username && username !== before.username) useCommentStore.getState().refreshPendingCommentAuthors();
});
