import { onReconnect } from '@/core/queue/bootstrap';
import { useAuthStore } from '@/core/session/store';

import { useActivityFeedStore } from './store';

onReconnect(() => useAuthStore.getState().isLoggedIn && useActivityFeedStore.getState().refresh());
