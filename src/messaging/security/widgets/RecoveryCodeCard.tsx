/*
 * Shows a new recovery code to be written down, and reports through onSaved when the user says
 * that this is done. The code passes through breakable for display only.
 */
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { breakable } from '../../recovery/breakable';
import { Digits, SecurityCard } from './SecurityCard';

interface RecoveryCodeCardProps {
  code: string;
  /**
   * Adds a line saying which password goes with this code, where it is the one chosen earlier.
   */
  keepsEarlierPassword: boolean;
  busy: boolean;
  onSaved(): void;
}

export const RecoveryCodeCard = ({ code, keepsEarlierPassword, busy, onSaved }: RecoveryCodeCardProps) => (
  <SecurityCard icon="key-variant" title="Save the new recovery code" calls="accent">
    <AppText color="soft">
      Store it somewhere private. It is the only fallback if you forget your recovery password.
    </AppText>
    <Digits isLarge>{breakable(code)}</Digits>
    {keepsEarlierPassword && (
      <AppText color="warn">Your recovery password is the one you chose when you began this removal.</AppText>
    )}
    <Button stretch label={busy ? 'Finishing…' : 'I saved it'} busy={busy} onPress={onSaved} />
  </SecurityCard>
);
