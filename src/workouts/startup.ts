import { onOutboxReloaded } from '@/core/queue/store';

import './logging/completeAction';
import './logging/store';
import './sync/planSet';
import './player/drafts/keptDrafts';
import { queueEarlierChanges } from './player/earlierChanges';
import './player/giveVideo';

// At the start, and when somebody signs in.
onOutboxReloaded(() => void queueEarlierChanges());
