import { View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { METRIC_GROWTH, MetricLabel, metricStyles } from './MetricLabel';
import type { WorkoutPlayerMetric } from './model';

/** A value of today's training, which a press opens for a change. */
export const PressedMetric = ({ metric, onPress }: { metric: WorkoutPlayerMetric; onPress(): void }) => (
  <View style={metricStyles.place}>
    <Touchable
      role="button"
      aria-label={`${metric.label} ${metric.value}`}
      disabled={!metric.editable}
      onPress={onPress}
      style={metricStyles.cell}
    >
      <MetricLabel>{metric.label}</MetricLabel>
      <AppText type="figureS" numberOfLines={1} maxFontSizeMultiplier={METRIC_GROWTH}>
        {metric.value}
      </AppText>
    </Touchable>
  </View>
);
