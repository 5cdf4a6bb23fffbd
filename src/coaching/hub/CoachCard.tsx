/*
 * Shows a coach their own profile with a switch for new clients and three ways to hand out the
 * user name: sharing, copying and a code. The profile comes in as a prop, while the switch writes
 * through the coaching store, so the card shows a change once its parent passes the new profile
 * down. Work that can fail runs through one of two useWork runners, each call with its own words
 * for a failure. Small successes are told through onNotice.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { copyText } from '@/native/clipboard';
import { share } from '@/native/share';
import { lateComponent } from '@/shell/lateComponent';
import { color, space, surface } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { SwitchRow } from '@/shell/widgets/rows/SettingRow';
import { Tag } from '@/shell/widgets/signs/Tag';

import type { CoachProfile } from '../records';
import { useCoachingStore } from '../store';

/**
 * The dynamic import leaves this module out of the static imports above; the component is rendered
 * only while isCodeOpen is true.
 */
const TrainerCode = lateComponent(async () => (await import('./TrainerCode')).TrainerCode);

export interface CoachCardProps {
  profile: CoachProfile;
  /** Says something in passing. */
  onNotice(text: string): void;
}

/** Who the viewer is for their clients, and how these find them. */
export function CoachCard({ profile: { username, isAcceptingClients }, onNotice }: CoachCardProps) {
  const setCoachAcceptingClients = useCoachingStore((store) => store.setCoachAcceptingClients);
  // Two runners, so that saving the setting and handing out the name keep separate states.
  const settings = useWork({ alert: 'Error' });
  const sharing = useWork({ alert: 'Error' });
  const [isCodeOpen, setIsCodeOpen] = useState(false);

  // Nothing is set locally here: the switch shows isAcceptingClients from the profile, so there is
  // no second copy to put back after a failure.
  const handleToggleAccepting = (isAccepting: boolean) =>
    void settings.run(() => setCoachAcceptingClients(isAccepting), 'Could not update coach settings.');
  const handleCopyId = () =>
    void sharing.run(
      async () => {
        // The notice comes after the await, so a copy that throws skips it and ends in the failure
        // text instead.
        await copyText(`@${username}`);
        onNotice('Username copied!');
      },
      () => 'Could not copy your username.',
    );
  const handleShareId = () =>
    void sharing.run(
      async () => {
        const outcome = await share({ message: `Find me on Kavel! My trainer profile: @${username}` });
        // Only the outcome 'copied' gets a notice, as the text then lies in the clipboard and
        // somebody has to paste it; any other outcome passes without a word.
        if (outcome === 'copied') onNotice('Message copied!');
      },
      () => 'Could not share your username.',
    );

  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.texts}>
          <AppText type="bodyStrong">Coach mode enabled</AppText>
          <AppText type="small" color="muted">
            @{username} · share your profile to get clients
          </AppText>
        </View>
        <Tag label="Active" color="good" />
      </View>
      <View style={styles.setting}>
        <SwitchRow
          title="Accepting new clients"
          description={isAcceptingClients ? 'Your profile appears in trainer search' : 'Hidden from trainer search'}
          value={isAcceptingClients}
          onChange={handleToggleAccepting}
        />
      </View>
      <View style={styles.buttons}>
        <Button kind="quiet" size="small" label="Share" icon="share-variant" onPress={handleShareId} />
        <Button kind="quiet" size="small" label="Copy" icon="content-copy" onPress={handleCopyId} />
        <Button kind="quiet" size="small" label="QR Code" icon="qrcode" onPress={() => setIsCodeOpen(true)} />
      </View>
      {isCodeOpen && <TrainerCode username={username} onClose={() => setIsCodeOpen(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: space.l, ...surface.card },
  head: { flexDirection: 'row', gap: space.m, paddingBottom: space.m },
  texts: { flex: 1, gap: 2 },
  setting: { borderTopWidth: 1, borderTopColor: color.divider },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, paddingTop: space.xs },
});
