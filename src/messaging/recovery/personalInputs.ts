import { useProfileStore } from '@/core/profile/store';
import { recoveryPasswordPersonalInputs } from '@/e2ee/vault/password/rules';

/** The words about the signed-in user that make a recovery password weaker. */
export const currentRecoveryPasswordPersonalInputs = (): string[] =>
  recoveryPasswordPersonalInputs(useProfileStore.getState());
