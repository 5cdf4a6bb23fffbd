/*
 * Shows the code with which two people can check their encryption, and lets the viewer confirm the
 * comparison. The card draws the frame and a spinner while loading; `Code` then chooses between a
 * failure, a waiting notice and the code itself. The data and the functions to load and verify all
 * come from the one `encryption` object of the conversation, so a confirmation here also reaches
 * whatever else draws from it.
 */
import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { ErrorBox } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';

import { Digits } from '../../security/widgets/SecurityCard';
import type { EncryptionInfo } from '../useEncryptionInfo';

interface SafetyCodeCardProps {
  encryption: EncryptionInfo;
  /** With whom the viewer compares the code. */
  username: string | undefined;
  onClose(): void;
}

/**
 * Both the dialog's label and its visible heading, so a screen reader announces what is seen.
 */
const TITLE = 'End-to-end encrypted';

/** Lets two people find out that nobody reads along. Mount it only while it is open. */
export const SafetyCodeCard = ({ encryption, username, onClose }: SafetyCodeCardProps) => (
  <CenterCard label={TITLE} scrim="scrim" closesOutside onClose={onClose}>
    <View style={styles.content}>
      <View style={styles.head}>
        <Icon name="lock" color="accent" />
        <AppText type="head" role="heading" style={styles.title}>
          {TITLE}
        </AppText>
        <IconButton icon="close" label="Close" onPress={onClose} />
      </View>
      <AppText color="soft">
        Messages and attachments are encrypted on your devices. Kavel, Django, MinIO, and push providers cannot read
        them.
      </AppText>
      {encryption.isLoading ? (
        <View role="progressbar" aria-label="Loading" style={styles.loading}>
          <Spinner />
        </View>
      ) : (
        <Code encryption={encryption} username={username} onClose={onClose} />
      )}
    </View>
  </CenterCard>
);

/** Four groups in each, so that both people read the same lines on any screen. */
const inLines = (code: string): string => code.replace(/((?:\S+ ){3}\S+) /g, '$1\n');

/**
 * The order of the checks matters. A failure counts only while there is no `info`: if a later load
 * fails but an earlier answer is still held, the code stays visible.
 */
function Code({ encryption: { info, failure, load, verify }, username, onClose }: SafetyCodeCardProps) {
  // Without an answer nobody knows whether the other person is ready.
  if (!info && failure) {
    return (
      <>
        <ErrorBox message={failure} />
        <Button stretch label="Try again" onPress={() => void load()} />
      </>
    );
  }
  // Past this point `info` is present and ready, which the lines below rely on when they read the
  // code and the number of devices.
  if (!info?.ready) {
    return (
      <AppText color="soft">The other person needs to open an updated Trenix before encryption can start.</AppText>
    );
  }
  // `inLines` turns the space after each fourth group into a line break: twelve groups become
  // three lines of four. A code of four groups or fewer, such as "11111 22222", stays on one line,
  // since the pattern needs a space after the fourth.
  return (
    <>
      {info.devicesChanged && (
        <ErrorBox message="A messaging device changed. Compare this code again before trusting the conversation." />
      )}
      <View style={styles.code}>
        <AppText type="over" color="muted">
          Safety code · {info.deviceCount} devices
        </AppText>
        <Digits isLarge>{inLines(info.safetyNumber)}</Digits>
      </View>
      <AppText color="soft">
        Compare this code with {username ? `@${username}` : 'the other person'} in person or on another trusted channel.
      </AppText>
      <View style={styles.actions}>
        <Button
          stretch
          kind={info.verified ? 'tonal' : 'solid'}
          label={info.verified ? 'Verified ✓' : 'I compared this code'}
          onPress={() => void verify()}
        />
        <Button
          stretch
          kind="text"
          label="Manage messaging devices"
          onPress={() => {
            // Closes before leaving, because the conversation stays mounted beneath the pushed
            // screen and would still have the card open on the way back.
            onClose();
            router.push('/messages/security');
          }}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.l },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: -space.xs, marginRight: -space.s },
  title: { flex: 1 },
  loading: { alignItems: 'center', paddingVertical: space.l },
  code: { gap: space.s },
  actions: { gap: space.xs },
});
