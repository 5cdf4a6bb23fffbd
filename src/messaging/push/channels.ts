import { kindOf } from '@/core/contract/notifications';
import type { NotificationChannel } from '@/native/localNotifications/types';

/** A new sound needs a channel of a new name: a phone keeps the settings that a channel began with. */
export const MESSAGES_CHANNEL: NotificationChannel = {
  id: 'messages-poke-v1',
  name: 'Messages',
  sound: 'message_poke',
};

export const CHANNELS: readonly NotificationChannel[] = [
  { id: 'general', name: 'General', sound: 'default' },
  { id: 'social', name: 'Social', sound: 'default' },
  { id: 'coaching', name: 'Coaching', sound: 'default' },
  MESSAGES_CHANNEL,
  { id: 'runs', name: 'Runs', sound: 'default' },
];

/** By the type of the push. */
export function channelOf(type: string): string {
  if (type === 'message') return MESSAGES_CHANNEL.id;
  if (kindOf(type).category === 'coaching') return 'coaching';
  return type.startsWith('run_post_') ? 'runs' : 'social';
}
