import { useRouter } from 'expo-router';

import { IconButton } from '@/shell/widgets/IconButton';

/** For the head of the diary: the way to the targets, also for those who have some. */
export function GoalsLink() {
  const router = useRouter();
  return (
    <IconButton
      round
      icon="bullseye-arrow"
      label="Macro Goals"
      onPress={() => router.push('/(tabs)/nutrition/goals')}
    />
  );
}
