/*
 * Shows the coaching settings as one or two switches over the coaching store. The first creates a
 * coach profile or closes it to new clients, and the second stands there only once a profile
 * exists. Both hand their store call to the same run, each with its own text for a failure.
 */
import { useCoachingStore } from '@/coaching/store';
import { useWork } from '@/shell/useWork';
import { SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';

export function CoachingRows() {
  const { myCoachProfile: profile, generateCoachingId, setCoachAcceptingClients } = useCoachingStore();
  const { isBusy, run } = useWork({ alert: 'Error' });

  // Who has coached keeps their id and their clients. Off means that nobody new can come.
  const toggleCoachMode = (isOn: boolean) => {
    // Switching on does something only without a profile, and switching off only with one, so an
    // id is never asked for twice over an existing profile.
    if (isOn && !profile) void run(generateCoachingId, () => 'Could not enable coach mode.');
    if (!isOn && profile)
      void run(
        () => setCoachAcceptingClients(false),
        () => 'Could not disable coach mode.',
      );
  };
  // The first switch shows whether a profile exists, not whether clients are accepted, which its
  // description tells.
  return (
    <SettingRows>
      <SwitchRow
        title="Coach mode"
        description={
          !profile
            ? 'Disabled — enable to manage clients'
            : profile.isAcceptingClients
              ? 'Accepting new clients'
              : 'Not accepting clients'
        }
        value={profile !== null}
        busy={isBusy}
        onChange={toggleCoachMode}
      />
      {profile && (
        <SwitchRow
          title="Accepting new clients"
          description="Show your profile in trainer search"
          value={profile.isAcceptingClients}
          onChange={(isOn) =>
            void run(
              () => setCoachAcceptingClients(isOn),
              () => 'Could not update setting.',
            )
          }
        />
      )}
    </SettingRows>
  );
}
