import { useEachMinute } from '@/shell/useEachMinute';

import { dayLabel } from '../times';
import { DividerText } from './DividerText';

/** Names the day also after midnight, when "Today" has become "Yesterday". */
export const DayDivider = ({ time }: { time: string }) => <DividerText text={useEachMinute(() => dayLabel(time))} />;
