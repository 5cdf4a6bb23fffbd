/*
 * Shows whether Strava is linked, with one button that links or unlinks. Which of the two it does
 * follows from the connected flag in the store.
 */
import { useStravaStore } from '@/running/strava/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { TextRow } from '@/shell/widgets/rows/SettingRow';

export function StravaRow() {
  const { connected, athleteName, connecting, connect, disconnect } = useStravaStore();
  // This title fits only a failed removal, so linking doesn't go through run and reports its own
  // failure.
  const { isBusy, run } = useWork({ alert: 'Strava is still connected' });

  const link = async () => {
    // A falsy answer from connect is what counts as a failure to open Strava.
    if (!(await connect())) appAlert('Error', 'Could not open Strava. Please try again later.');
  };
  const unlink = () => void run(disconnect, 'The link could not be removed. Please try again later.');

  // While Strava is being opened, the button shows another label instead of this one and is
  // locked.
  const label = connected ? 'Disconnect Strava' : 'Connect Strava';
  return (
    <TextRow
      title="Strava"
      description={
        connected
          ? `Connected${athleteName && ` as ${athleteName}`} — new runs import automatically`
          : 'Bring runs from watches outside Health Connect (Huawei Health, Garmin, Coros… all sync to Strava)'
      }
    >
      <Button
        size="small"
        kind="quiet"
        label={connecting ? 'Opening Strava…' : label}
        disabled={connecting}
        busy={isBusy}
        onPress={() => (connected ? unlink() : void link())}
      />
    </TextRow>
  );
}
