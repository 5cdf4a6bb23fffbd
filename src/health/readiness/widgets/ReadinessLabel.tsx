import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

interface ReadinessLabelProps {
  label: string;
  confidence: string;
  color: Ink;
}

/** The day in one word. How sure that is goes without saying when it is. */
export const ReadinessLabel = ({ label, confidence, color }: ReadinessLabelProps) => (
  <AppText type="over" color={color}>
    {label.toUpperCase()}
    {!!confidence && confidence !== 'high' && (
      <AppText type="caption" color="muted" style={{ textTransform: 'none', letterSpacing: 0 }}>
        {` · ${confidence} confidence`}
      </AppText>
    )}
  </AppText>
);
