import { onReconnect } from '@/core/queue/bootstrap';
import { useAuthStore } from '@/core/session/store';
import { letFeedTakeRuns } from '@/running/sharing';

import { useFeedStore } from './clips/store';
import { useActivityFeedStore } from './store';

onReconnect(() => useFeedStore.getState().refreshFeed());
onReconnect(() => useAuthStore.getState().isLoggedIn && useActivityFeedStore.getState().refresh());
letFeedTakeRuns((runId, options) => useActivityFeedStore.getState().shareRun(runId, options));
