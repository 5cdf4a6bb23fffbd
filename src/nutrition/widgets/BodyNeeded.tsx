import { useProfileStore } from '@/core/profile/store';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';

interface BodyNeededProps {
  /** Where the profile leads back to. */
  from: 'goals' | 'coach';
  /** From the scale, which will do, too. */
  weightKg?: number | null;
}

/** Says at the beginning of a form what the server would refuse at its end. */
export function BodyNeeded({ from, weightKg }: BodyNeededProps) {
  const isMissing = useProfileStore(
    (profile) => profile.username !== null && !(profile.heightCm && (weightKg || Number(profile.weightKg))),
  );
  if (!isMissing) return null;
  return (
    <Card>
      <AppText color="soft">
        Targets are worked out from your weight and height. Add them to your profile first.
      </AppText>
      <Button
        label="Add weight and height"
        kind="tonal"
        stretch
        onPress={() => openSection('/(tabs)/profile/edit', { from })}
      />
    </Card>
  );
}
