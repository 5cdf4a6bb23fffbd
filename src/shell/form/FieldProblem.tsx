import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';

const PAUSE_MS = 600;

/** The problem once somebody pauses in typing: half a number is no mistake yet. It goes at once. */
function useSettledProblem(problem: string): string {
  const [settled, settle] = useState(problem);
  useEffect(() => {
    const timer = setTimeout(() => settle(problem), problem ? PAUSE_MS : 0);
    return () => clearTimeout(timer);
  }, [problem]);
  return problem && settled;
}

/** Stands below a field, or a row of them, and says what is wrong with it. Takes no room while there is nothing. */
export function FieldProblem({ problem }: { problem: string }) {
  const shown = useSettledProblem(problem);
  if (!shown) return null;
  return (
    <AppText type="caption" color="bad" role="status" accessibilityLiveRegion="polite" style={styles.problem}>
      {shown}
    </AppText>
  );
}

const styles = StyleSheet.create({ problem: { marginTop: space.xs } });
