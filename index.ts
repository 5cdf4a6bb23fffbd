// First of all: it may correct the address before the router reads it.
import '@/native/addressGroup';
import '@/shell/router';

import { useAuthStore } from '@/core/session/store';
import { registerBackgroundPushHandlers } from '@/messaging/push/backgroundHandlers';
import { defineLocationTask } from '@/running/tracking/locating';

// Parts of the first file, so that nobody waits for them.
import './src/routes/_layout';
import './src/routes/index';

// The session is looked up while the first screen gets ready.
void useAuthStore.getState().checkAuth();

// Before anything else happens: the phone may have started the app only to hand it a runner's position or a message.
defineLocationTask();
registerBackgroundPushHandlers();
