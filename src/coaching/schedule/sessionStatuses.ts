import { sessionColor } from '@/shell/theme';
import type { IconName } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import type { SessionStatus } from '@/core/contract/sessions';

interface StatusMeta {
  label: string;
  color: Ink;
  icon: IconName;
  /** What a coach can turn it into, in this order. "live" comes from the live session alone. */
  next: readonly SessionStatus[];
}

export const SESSION_STATUS_META: Record<SessionStatus, StatusMeta> = {
  upcoming: {
    label: 'Upcoming',
    color: sessionColor.upcoming,
    icon: 'calendar-clock',
    next: ['completed', 'cancelled', 'no_show'],
  },
  live: {
    label: '● Live',
    color: sessionColor.live,
    icon: 'play-circle-outline',
    next: ['completed', 'cancelled', 'no_show'],
  },
  completed: {
    label: 'Completed',
    color: sessionColor.completed,
    icon: 'check-circle-outline',
    next: ['upcoming', 'no_show', 'cancelled'],
  },
  cancelled: { label: 'Cancelled', color: 'muted', icon: 'cancel', next: ['upcoming'] },
  no_show: {
    label: 'No Show',
    color: sessionColor.no_show,
    icon: 'account-remove-outline',
    next: ['upcoming', 'completed', 'cancelled'],
  },
};

/** Undefined for a status that this version doesn't know. */
export const findStatusMeta = (status: string): StatusMeta | undefined =>
  (SESSION_STATUS_META as Partial<Record<string, StatusMeta>>)[status];

/** Whether the two can still meet. */
export const isAhead = ({ status }: { status: string }): boolean => status === 'upcoming' || status === 'live';
