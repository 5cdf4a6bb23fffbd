/*
 * Lists a coach's accepted clients below a preview of the sessions, with links to the schedule,
 * the plans and each client's progress. Clients and profile come in as props, while the sessions
 * and the state of loading are read from the store. The same plan screen opens in two ways: bare
 * from the title, or with a client's id and name from that client's card.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Button } from '@/shell/widgets/Button';

import type { ClientLink, CoachProfile } from '../records';
import { useCoachingStore } from '../store';
import { clientName } from './clientName';
import { Person } from './Person';
import { Section } from './Section';
import { SessionPreview } from './SessionPreview';
import { Waiting } from '../widgets/Waiting';

export interface MyClientsProps {
  profile: CoachProfile;
  /** Those whom the viewer has accepted. */
  clients: readonly ClientLink[];
}

/** What a coach does day by day: the next session, and each client's plan and progress. */
export function MyClients({ profile, clients }: MyClientsProps) {
  const router = useRouter();
  const sessions = useCoachingStore((store) => store.coachSessions);
  // True once the clients are loaded, false after a failure, otherwise still awaited; only the
  // strict false below offers a retry.
  const isKnown = useCoachingStore((store) => store.known.clients);
  const load = useCoachingStore((store) => store.loadClients);

  const links = (
    <>
      <Button kind="text" size="small" label="Schedule" onPress={() => router.push('/(tabs)/profile/sessions')} />
      <Button kind="text" size="small" label="Plans" onPress={() => router.push('/(tabs)/profile/coaching_plan')} />
    </>
  );
  // Placeholder and empty message never appear together: "No active clients yet" needs a finished
  // load, so that a list not yet loaded is not mistaken for an empty one. Clients already at hand
  // stay visible above the placeholder.
  return (
    <Section title="MY CLIENTS" links={links}>
      <SessionPreview sessions={sessions} isCoach />
      {clients.map(({ linkId, client }) => (
        <ClientCard key={linkId} client={client} />
      ))}
      {!isKnown && (
        <Waiting what="Your clients" height={120} hasFailed={isKnown === false} onRetry={() => void load()} />
      )}
      {isKnown && clients.length === 0 && <NoClients {...profile} />}
    </Section>
  );
}

function ClientCard({ client }: Pick<ClientLink, 'client'>) {
  const router = useRouter();
  const { id, username, avatarUrl } = client;
  // Route parameters travel as text, so the numeric or other id is turned into a string here; the
  // receiving screen gets text back. Both buttons share these parameters.
  const params = { clientId: String(id), clientName: username };
  return (
    <Card>
      <Person username={username} name={clientName(client)} avatarUrl={avatarUrl} />
      <View style={styles.links}>
        <Button
          kind="quiet"
          size="small"
          label="Progress"
          name={`Progress of @${username}`}
          onPress={() => router.push({ pathname: '/coaching/progress', params })}
        />
        <Button
          kind="quiet"
          size="small"
          label="Assign Plan"
          name={`Assign Plan to @${username}`}
          onPress={() => router.push({ pathname: '/(tabs)/profile/coaching_plan', params })}
        />
      </View>
    </Card>
  );
}

/**
 * The advice depends on the switch: somebody who accepts clients is told which name to pass on,
 * somebody who does not is sent to the switch first, as they are hidden from the search until
 * then.
 */
const NoClients = ({ username, isAcceptingClients }: CoachProfile) => (
  <Card>
    <AppText type="bodyStrong">No active clients yet</AppText>
    <AppText type="small" color="muted">
      {isAcceptingClients
        ? `Clients can find you by searching @${username}`
        : 'Enable "Accepting new clients" above so clients can find you'}
    </AppText>
  </Card>
);

const styles = StyleSheet.create({
  links: { flexDirection: 'row', gap: space.s },
});
