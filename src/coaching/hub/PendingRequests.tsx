/*
 * Shows a card with two answers for each open request and sends the chosen one through the store.
 * One runner serves the whole list, so one answer is under way at a time. The list itself is a
 * prop: a card goes when the parent passes requests without it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';

import type { ClientLink } from '../records';
import { useCoachingStore } from '../store';
import { clientName } from './clientName';
import { Person } from './Person';
import { Section } from './Section';

/** Who would like to be coached by the viewer. */
export function PendingRequests({ requests }: { requests: readonly ClientLink[] }) {
  const respondToLink = useCoachingStore((store) => store.respondToLink);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Tells which card the shared runner is working for. It is not reset afterwards, as it counts
  // only together with isBusy.
  const [chosenId, setChosenId] = useState<string>();

  const handleRespond = (linkId: string, action: 'accept' | 'decline') => {
    setChosenId(linkId);
    void run(() => respondToLink(linkId, action), 'Could not update request. Please try again.');
  };

  if (requests.length === 0) return null;
  return (
    <Section title="PENDING REQUESTS">
      {requests.map(({ linkId, client }) => {
        // With requests a and b, answering a makes both of its buttons busy, while those of b are
        // merely disabled.
        const button = { size: 'small', busy: isBusy && chosenId === linkId, disabled: isBusy } as const;
        return (
          <Card key={linkId}>
            <Person username={client.username} name={clientName(client)} avatarUrl={client.avatarUrl} />
            <View style={styles.answers}>
              <Button
                {...button}
                kind="quiet"
                label="Decline"
                name={`Decline @${client.username}`}
                onPress={() => handleRespond(linkId, 'decline')}
              />
              <Button
                {...button}
                kind="tonal"
                label="Accept"
                name={`Accept @${client.username}`}
                onPress={() => handleRespond(linkId, 'accept')}
              />
            </View>
          </Card>
        );
      })}
    </Section>
  );
}

const styles = StyleSheet.create({
  answers: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
});
