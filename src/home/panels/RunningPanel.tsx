/*
 * Shows the week's kilometres as a card that leads to the running tab, with the streak and the
 * longest run beside the figure. It only formats what `running` brings along.
 */
import { StyleSheet, View } from 'react-native';

import { decimal } from '@/core/format';
import { formatKm } from '@/running/format';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import type { RunningWeek } from '../summary';
import { PanelFigure } from './PanelFigure';

/**
 * Null for `longestKm` drops that line, while the streak line stays, also at 0 weeks.
 */
export const RunningPanel = ({ running }: { running: RunningWeek }) => (
  <Card icon="run" title="RUNNING THIS WEEK" onPress={() => openSection('/(tabs)/running')}>
    <PanelFigure value={decimal(running.weekKm)} unit="km">
      <View style={styles.aside}>
        <AppText type="small" color="soft">{`${running.currentWeeks} wk active streak`}</AppText>
        {running.longestKm !== null && (
          <AppText type="small" color="muted">{`longest ${formatKm(running.longestKm)}`}</AppText>
        )}
      </View>
    </PanelFigure>
  </Card>
);

/**
 * Lines up the right edges of the two texts, whose widths differ.
 */
const styles = StyleSheet.create({ aside: { alignItems: 'flex-end' } });
