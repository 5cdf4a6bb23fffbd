import { useProfileStore } from '@/core/profile/store';
import { SwitchRow } from '@/shell/widgets/SettingRow';

import { useSaving } from '@/shell/useSaving';

interface ProfileSwitchProps {
  name: 'nutritionTracking' | 'readinessModulation';
  title: string;
  description: string;
}

/** A setting that goes with the account to every phone. It moves once the server has it. */
export function ProfileSwitch({ name, ...row }: ProfileSwitchProps) {
  const value = useProfileStore((profile) => profile[name]);
  const updateProfile = useProfileStore((profile) => profile.updateProfile);
  const { isSaving, save } = useSaving();
  return (
    <SwitchRow
      {...row}
      value={value}
      busy={isSaving}
      onChange={(next) => void save(() => updateProfile({ [name]: next }), 'Could not update the setting.')}
    />
  );
}
