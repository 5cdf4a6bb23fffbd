import { tidyMediaCache } from '@/core/media/mediaCache';
import { bootstrapOfflineSocial } from '@/core/queue/bootstrap';

import { OfflineBanner } from './OfflineBanner';
import { banners, startTasks, tidyTasks } from './registry';

banners.add({ place: 'above', Banner: OfflineBanner });
// Runs when every subsystem has registered what it queues.
startTasks.add(bootstrapOfflineSocial);
tidyTasks.add(tidyMediaCache);
