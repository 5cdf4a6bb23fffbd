import { useProfileStore } from '@/core/profile/store';
import { useWork } from '@/shell/useWork';
import { SwitchRow } from '@/shell/widgets/rows/SettingRow';

interface ProfileSwitchProps {
  name: 'nutritionTracking' | 'readinessModulation';
  title: string;
  description: string;
}

/** A setting that goes with the account to every phone. It moves once the server has it. */
export function ProfileSwitch({ name, ...row }: ProfileSwitchProps) {
  const value = useProfileStore((profile) => profile[name]);
  const updateProfile = useProfileStore((profile) => profile.updateProfile);
  const { isBusy, run } = useWork({ alert: 'Error' });
  return (
    <SwitchRow
      {...row}
      value={value}
      busy={isBusy}
      onChange={(next) =>
        void run(
          () => updateProfile({ [name]: next }),
          () => 'Could not update the setting.',
        )
      }
    />
  );
}
