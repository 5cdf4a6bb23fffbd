import { useMemo } from 'react';

import { ControlsFace } from './ControlsFace';
import type { WorkoutPlayerControlsPayload } from './model';
import type { NativeControlsViewProps } from './NativeControls';

/** Does in the browser what the app's own view does on a phone: a value is told once it is complete. */
export function BrowserControlsView({ payloadJson, onMetricPress, onMetricCommit, ...on }: NativeControlsViewProps) {
  const { model, bottomPadding } = useMemo(
    () => JSON.parse(payloadJson) as WorkoutPlayerControlsPayload,
    [payloadJson],
  );
  return (
    <ControlsFace
      {...on}
      model={model}
      bottomPadding={bottomPadding}
      reporting="commit"
      onMetricPress={(field) => onMetricPress?.({ field })}
      onMetricChange={(field, value) => onMetricCommit?.({ field, value })}
    />
  );
}
