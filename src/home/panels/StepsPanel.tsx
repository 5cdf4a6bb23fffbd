/*
 * Shows today's step count from the health store, and leads to the health section of the app
 * settings when pressed. The tag tells where the count comes from or, while there is none, what it
 * waits for.
 */
import { useRouter } from 'expo-router';

import { grouped } from '@/core/format';
import { Tag } from '@/shell/widgets/signs/Tag';

import { HEALTH_PLATFORM_LABEL } from '@/health/sync/platform';
import { useHealthStore } from '@/health/sync/store';
import { Card } from '@/shell/widgets/Card';
import { PanelFigure } from './PanelFigure';

export function StepsPanel() {
  const router = useRouter();
  const { enabled, todaySteps } = useHealthStore();
  // Used only while `todaySteps` is null. A count of 0 is a figure like others and keeps the
  // source's tag.
  const unknown = enabled ? 'syncing…' : 'connect in Settings';
  return (
    <Card
      icon="shoe-print"
      title="STEPS"
      onPress={() => router.push({ pathname: '/(tabs)/profile/appsettings', params: { section: 'health' } })}
    >
      <PanelFigure value={todaySteps === null ? null : grouped(todaySteps)} unit="steps today">
        <Tag label={todaySteps === null ? unknown : `from ${HEALTH_PLATFORM_LABEL}`} />
      </PanelFigure>
    </Card>
  );
}
