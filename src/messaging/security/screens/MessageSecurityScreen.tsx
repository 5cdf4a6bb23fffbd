/*
 * Shows the state of the recovery vault and the list of messaging devices, and opens the sheets
 * that unlock the vault or set a new password. State and actions come from useMessageSecurity; the
 * screen decides what is visible and asks before a pending device is cancelled. The current task
 * decides which sheet is open, and with it where an error appears: in the sheet while there is
 * one, at the top of the page otherwise. A new code or fingerprint also shows at the top, and the
 * page scrolls there.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { ErrorBox } from '@/shell/form';
import { goBack } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import type { MessageDevice } from '../store';
import { isAwaitingApproval, useMessageSecurity } from '../useMessageSecurity';
import { DeviceRow } from '../widgets/DeviceRow';
import { NewPasswordSheet } from '../widgets/NewPasswordSheet';
import { ReanchorCard } from '../widgets/ReanchorCard';
import { RecoveryCard } from '../widgets/RecoveryCard';
import { RecoveryCodeCard } from '../widgets/RecoveryCodeCard';
import { SecuritySkeleton } from '../widgets/SecuritySkeleton';
import { UnlockSheet } from '../widgets/UnlockSheet';

/** The recovery vault of the user's messages, and the devices that can read them. */
export function MessageSecurityScreen() {
  const bottomSpace = useBottomSpace(space.xl);
  const { viewerUserId } = useSession();
  const security = useMessageSecurity(viewerUserId);
  const { busy, devices, error, reanchorFingerprint, recoveryCode, status, task } = security;

  // A removal begins at the end of the screen, and what comes of it stands at its top.
  const scroller = useRef<ScrollView>(null);
  // Joined into one text so that a change in any of the three runs the effect. An error counts
  // only without a task, since the open sheet shows it otherwise. If the sheet closes and leaves
  // an error, the text goes from empty to that error, and the page scrolls.
  const news = (task ? '' : error) + recoveryCode + reanchorFingerprint;
  useEffect(() => {
    // Runs when the text changes and isn't empty, so saving the code, which empties it, leaves the
    // page where it is. Other renders don't move it either.
    if (news) scroller.current?.scrollTo({ y: 0 });
  }, [news]);

  const remove = (device: MessageDevice) => {
    // A device that is already approved goes through beginRemoval, which can call for a sheet
    // first. One still awaiting approval needs no new keys, so a confirmation is enough.
    if (!isAwaitingApproval(device)) return security.beginRemoval(device);
    appAlert(
      'Cancel pending device?',
      'This installation has never been approved and cannot decrypt history. Canceling it does not require rotating recovery keys.',
      [
        { text: 'Keep', style: 'cancel' },
        { text: 'Cancel device', style: 'destructive', onPress: () => void security.cancelPendingDevice(device) },
      ],
    );
  };
  // Common to both sheets, of which at most one is open, as there is one task of one kind. Editing
  // in a sheet clears its error through onChange.
  const sheet = { busy, error, onChange: security.clearError, onCancel: security.cancel };

  // Without a status there is either the skeleton or, once an error is set, the button to load
  // again. With a status, neither shows, so an error after a later action doesn't take the cards
  // away. The code and the fingerprint each depend on their own text and can stand beside the
  // status card. The list of devices waits only for the devices.
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Encrypted messaging" onBack={() => goBack('/(tabs)/messages-tab')} />
      <ScrollView ref={scroller} contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <View style={styles.intro}>
          <AppText type="head" role="heading" aria-level={2}>
            Recovery and devices
          </AppText>
          <AppText color="soft">
            Each installation has its own live-message identity. Your separately encrypted recovery vault restores
            history on a new device.
          </AppText>
        </View>
        {!task && <ErrorBox message={error} />}
        {!status && error !== '' && <Button kind="line" label="Try again" onPress={() => void security.load()} />}
        {!status && error === '' && <SecuritySkeleton />}

        {status && <RecoveryCard status={status} onBegin={security.begin} />}
        {recoveryCode !== '' && (
          <RecoveryCodeCard
            code={recoveryCode}
            keepsEarlierPassword={security.keepsEarlierPassword}
            busy={busy}
            onSaved={() => void security.confirmCodeSaved()}
          />
        )}
        {reanchorFingerprint !== '' && (
          <ReanchorCard fingerprint={reanchorFingerprint} busy={busy} onTrust={() => void security.confirmReanchor()} />
        )}

        {devices && (
          <View style={styles.devices}>
            <AppText type="over" color="muted" role="heading" aria-level={2}>
              Messaging devices
            </AppText>
            <View role="list" style={styles.devices}>
              {devices.map((device) => (
                <DeviceRow key={device.deviceId} device={device} disabled={busy} onRemove={() => remove(device)} />
              ))}
            </View>
          </View>
        )}
        <AppText type="caption" color="muted">
          Normal logout suspends this installation but retains its locally wrapped keys. “Remove this device” revokes
          and wipes it. Remote device removal requires recovery rotation, preventing the removed device from unlocking
          future history.
        </AppText>
      </ScrollView>

      {task?.kind === 'unlock' && (
        <UnlockSheet {...sheet} onUnlock={(secret, isCode) => void security.unlock(secret, isCode)} />
      )}
      {task && task.kind !== 'unlock' && (
        <NewPasswordSheet
          {...sheet}
          task={task}
          replacesPassword={security.replacesPassword}
          onSave={(password) => void security.saveNewPassword(password)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.l, paddingTop: space.l, paddingHorizontal: space.l },
  intro: { gap: space.xs },
  devices: { gap: space.s },
});
