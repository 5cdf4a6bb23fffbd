/*
 * Offers the weekly check-in and, once it is done, shows how many days are left until the next.
 */
import { useToday } from '@/shell/useToday';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import { useRunningStore } from '../../store';
import { checkInOf } from './planTexts';

/** Lets the server read last week's runs again, once a week. */
export function CheckInButton() {
  // Null stands both for no goal and for a goal never checked in.
  const lastCheckIn = useRunningStore((store) => store.goal?.last_check_in ?? null);
  const planCheckIn = useRunningStore((store) => store.planCheckIn);
  const { isBusy, run } = useWork({ alert: 'Error' });

  // useToday has the button worked out anew when the day changes, so it opens again without a
  // restart.
  const { isDone, daysLeft } = checkInOf(lastCheckIn, useToday());
  const next = `Checked in ✓ · next in ${daysLeft}d (Mon)`;
  return (
    <Button
      label={isBusy ? 'Updating…' : isDone ? next : 'Check in — refresh my week'}
      kind={isDone ? 'quiet' : 'solid'}
      disabled={isBusy || isDone}
      stretch
      onPress={() => void run(planCheckIn, 'Could not refresh your week.')}
    />
  );
}
