import { onReconnect } from '@/core/queue/bootstrap';
import { onOutboxReloaded } from '@/core/queue/store';

import './logging/completeAction';
import './logging/store';
import './sync/planSet';
import { sendKeptChanges } from './player/keptChanges';

onReconnect(sendKeptChanges);
// At the start, and when somebody signs in.
onOutboxReloaded(() => void sendKeptChanges());
