import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import type { Lifting } from '../summary';
import { PanelFigure } from './PanelFigure';

export const LiftingPanel = ({ exerciseCount, lastSessionDate }: Lifting) => (
  <Card icon="dumbbell" title="LIFTING" onPress={() => openSection('/(tabs)/progress', { segment: 'lifting' })}>
    <PanelFigure value={exerciseCount} unit={exerciseCount === 1 ? 'exercise tracked' : 'exercises tracked'}>
      {!!lastSessionDate && <AppText type="small" color="muted">{`last session ${lastSessionDate}`}</AppText>}
    </PanelFigure>
  </Card>
);
