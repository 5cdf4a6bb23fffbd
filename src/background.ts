import { registerBackgroundPushHandlers } from '@/messaging/push/backgroundHandlers';
import { defineLocationTask } from '@/running/tracking/locating';

// Before anything else happens: the phone may have started the app only to hand it a runner's position or a message.
defineLocationTask();
registerBackgroundPushHandlers();
