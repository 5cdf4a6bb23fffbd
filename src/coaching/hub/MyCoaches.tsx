/*
 * Draws one card for each trainer the viewer has asked or been accepted by, straight from the
 * store. The status decides both the second line and whether the links to appointments, plan and
 * progress appear. With no trainers it draws nothing, not even a heading.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import type { Ink } from '@/shell/widgets/look/ink';

import { useCoachingStore } from '../store';
import { Person } from './Person';
import { Waiting } from '../widgets/Waiting';

/**
 * Partial, because the status is open text: one without an entry is shown as it came, and its
 * missing colour lets Person fall back to its own default.
 */
const statuses: Partial<Record<string, { text: string; color: Ink }>> = {
  active: { text: '● Active', color: 'good' },
  pending: { text: '○ Pending approval', color: 'muted' },
};

/** Who coaches the viewer, with the way to what they share. */
export function MyCoaches() {
  const router = useRouter();
  const coaches = useCoachingStore((store) => store.myCoaches);
  const isKnown = useCoachingStore((store) => store.known.myCoaches);
  const load = useCoachingStore((store) => store.loadMyCoaches);
  // Only a failed load is mentioned. While the first one is still under way the list is simply
  // empty, so somebody without trainers sees no placeholder come and go.
  if (isKnown === false) return <Waiting what="Your trainers" height={0} hasFailed onRetry={() => void load()} />;

  return coaches.map(({ id, status, coachUsername, coachDisplayName, coachAvatarUrl }) => (
    <Card key={id}>
      <Person
        username={coachUsername}
        name={coachDisplayName}
        avatarUrl={coachAvatarUrl}
        about={statuses[status]?.text ?? status}
        aboutColor={statuses[status]?.color}
        onPress={() => router.push({ pathname: '/users/[username]', params: { username: coachUsername } })}
      />
      {status === 'active' && (
        <View style={styles.links}>
          <Button
            kind="quiet"
            size="small"
            label="Appointments"
            onPress={() => router.push('/(tabs)/profile/my_sessions')}
          />
          <Button kind="quiet" size="small" label="My Plan" onPress={() => router.push('/(tabs)/profile/my_plan')} />
          <Button kind="quiet" size="small" label="Progress" onPress={() => router.push('/coaching/progress')} />
        </View>
      )}
    </Card>
  ));
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
});
