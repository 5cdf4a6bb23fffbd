import { useSyncExternalStore } from 'react';

import { localToday } from '@/core/localDate';

import { dayLabel } from '../times';
import { DividerText } from './DividerText';

function everyMinute(onChange: () => void) {
  const timer = setInterval(onChange, 60_000);
  return () => clearInterval(timer);
}

/** Names the day also after midnight, when "Today" has become "Yesterday". */
export function DayDivider({ time }: { time: string }) {
  const today = useSyncExternalStore(everyMinute, localToday);
  return <DividerText text={dayLabel(time, today)} />;
}
