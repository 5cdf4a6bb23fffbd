/*
 * Does its work on being loaded: it enters banners, a start task and a tidying task in the shell's
 * registries, and hands over how kept posts are forgotten.
 */
import { tidyMediaCache } from '@/core/media/mediaCache';
import { bootstrapOfflineSocial } from '@/core/queue/bootstrap';
import { registerViewerCache } from '@/core/session/viewerCaches';

import { forgetPosts } from './posting/keptPosts';
import { PassingNotice } from './PassingNotice';
import { OfflineBanner, SyncingTag } from './root/OfflineBanner';
import { banners, startTasks, tidyTasks } from './registry';

// Components go in, not elements: whoever reads the registry renders them.
banners.add({ place: 'above', Banner: OfflineBanner });
banners.add({ place: 'over', Banner: SyncingTag });
banners.add({ place: 'over', Banner: PassingNotice });
// Runs when every subsystem has registered what it queues.
startTasks.add(bootstrapOfflineSocial);
tidyTasks.add(tidyMediaCache);
registerViewerCache(forgetPosts);
