import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { Digits, SecurityCard } from './SecurityCard';

interface ReanchorCardProps {
  fingerprint: string;
  busy: boolean;
  onTrust(): void;
}

/** Somebody has made a new vault since this device last saw one. Only the user can know whether that was right. */
export const ReanchorCard = ({ fingerprint, busy, onTrust }: ReanchorCardProps) => (
  <SecurityCard icon="shield-alert-outline" title="Confirm recovery identity change" calls="warn">
    <AppText color="soft">
      Your password or code unlocked this vault, but its older transition history is no longer retained. Trust this
      fingerprint only if you expected a recovery reset.
    </AppText>
    <Digits>{fingerprint}</Digits>
    <Button stretch label={busy ? 'Please wait…' : 'Trust this recovery identity'} busy={busy} onPress={onTrust} />
  </SecurityCard>
);
