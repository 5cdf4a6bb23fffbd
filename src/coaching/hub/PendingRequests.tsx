import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { color, radius, space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import { detailOf } from '../detailOf';
import type { ClientLink } from '../records';
import { useCoachingStore } from '../store';
import { clientName } from './clientName';
import { Person } from './Person';
import { Section } from './Section';

/** Who would like to be coached by the viewer. */
export function PendingRequests({ requests }: { requests: readonly ClientLink[] }) {
  const respondToLink = useCoachingStore((store) => store.respondToLink);
  const [responding, setResponding] = useState<string | null>(null);

  const handleRespond = async (linkId: string, action: 'accept' | 'decline') => {
    setResponding(linkId);
    try {
      await respondToLink(linkId, action);
    } catch (error) {
      appAlert('Error', detailOf(error, 'Could not update request. Please try again.'));
    }
    setResponding(null);
  };

  if (requests.length === 0) return null;
  return (
    <Section title="PENDING REQUESTS">
      {requests.map(({ linkId, client }) => {
        const isBusy = responding === linkId;
        const button = { size: 'small', busy: isBusy, disabled: responding !== null } as const;
        return (
          <View key={linkId} style={styles.card}>
            <Person username={client.username} name={clientName(client)} avatarUrl={client.avatarUrl} />
            <View style={styles.answers}>
              <Button
                {...button}
                kind="quiet"
                label="Decline"
                name={`Decline @${client.username}`}
                onPress={() => void handleRespond(linkId, 'decline')}
              />
              <Button
                {...button}
                kind="tonal"
                label="Accept"
                name={`Accept @${client.username}`}
                onPress={() => void handleRespond(linkId, 'accept')}
              />
            </View>
          </View>
        );
      })}
    </Section>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  answers: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
});
