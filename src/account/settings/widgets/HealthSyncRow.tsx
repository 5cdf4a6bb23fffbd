/*
 * Shows one of three states of the health sync, chosen by the availability in the store: an offer
 * to install Health Connect, a plain explanation, or the working switch with its buttons. The row
 * keeps no state of its own. Presses call methods of the store, and what these change there comes
 * back as a new rendering.
 */
import { HEALTH_PLATFORM_LABEL } from '@/health/sync/platform';
import { ACCESS_REFUSED } from '@/health/sync/resultText';
import { useHealthStore } from '@/health/sync/store';
import { phoneSettings } from '@/native/phoneSettings';
import { Button } from '@/shell/widgets/Button';
import { BelowRow, SwitchRow, TextRow } from '@/shell/widgets/rows/SettingRow';

import { syncDescription } from '../healthTexts';

const TITLE = 'Watch & health sync';

/** What the watch has written down comes by way of the phone's health platform, where it has one. */
export function HealthSyncRow() {
  const health = useHealthStore();
  const { availability, enabled, syncing, pendingConnect } = health;

  // Has to come before the next check, which catches whatever is not 'available' and would swallow
  // this case along with its install button.
  if (availability === 'needs-install') {
    return (
      <TextRow
        title={TITLE}
        description="Watch sync needs Health Connect, Google's free health data app. Install it, then come back here to turn on syncing."
      >
        <Button
          size="small"
          kind="quiet"
          label="Install Health Connect"
          onPress={() => void health.installHealthConnect()}
        />
      </TextRow>
    );
  }
  if (availability !== 'available') {
    return (
      <TextRow
        title={TITLE}
        description="Reads your watch's runs and steps via Health Connect (Android) or Apple Health (iOS). Your watch app (e.g. Mi Fitness) must sync to it. Watch sync needs the installed Kavel app: a development preview client and the browser don't have it."
      />
    );
  }
  // The switch already stands on while a connection is pending, and is locked then and during a
  // sync, so it can't be turned again halfway. The way to the settings is offered only after a
  // refusal, where the phone has such a page, and goes away once sync is on or being connected.
  // 'Sync now' needs sync to be on.
  return (
    <>
      <SwitchRow
        title={`Sync from ${HEALTH_PLATFORM_LABEL}`}
        description={syncDescription(health)}
        value={enabled || pendingConnect}
        disabled={syncing || pendingConnect}
        onChange={(isOn) => void health.setEnabled(isOn)}
      />
      {phoneSettings && !enabled && !pendingConnect && health.lastResult === ACCESS_REFUSED && (
        <BelowRow>
          <Button size="small" kind="quiet" label="Open settings" onPress={() => void health.enableInSettings()} />
        </BelowRow>
      )}
      {enabled && (
        <BelowRow>
          <Button
            size="small"
            kind="quiet"
            label={syncing ? 'Syncing…' : 'Sync now'}
            disabled={syncing}
            onPress={() => void health.syncNow(true)}
          />
        </BelowRow>
      )}
    </>
  );
}
