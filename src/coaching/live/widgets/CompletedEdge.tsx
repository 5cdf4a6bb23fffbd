/*
 * Draws a faint permanent border and a bright one that eases in and out over it. A card that is
 * already completed when it mounts isn't lit, as only a change of the prop starts the light.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { radius, sessionColor } from '@/shell/theme';
import { Eased } from '@/shell/widgets/look/Eased';

const LIGHT_UP_MS = 200;
const FADE_MS = 800;

/** Lies over a card: green while it is completed, and bright for a moment when it becomes so. */
export function CompletedEdge({ isCompleted }: { isCompleted: boolean }) {
  const [state, setState] = useState({ isCompleted, isLit: false });
  // Set while rendering, so that the light starts with the change itself. Copying the prop into
  // the state makes the condition false next time, which ends the loop.
  if (state.isCompleted !== isCompleted) setState({ isCompleted, isLit: isCompleted });
  const { isLit } = state;
  useEffect(() => {
    if (!isLit) return;
    // Ends the light just as its 200 ms rise is over; the fade then takes 800 ms.
    const timer = setTimeout(() => setState((now) => ({ ...now, isLit: false })), LIGHT_UP_MS);
    return () => clearTimeout(timer);
  }, [isLit]);
  return (
    <>
      {isCompleted && <View style={[styles.edge, styles.faint]} />}
      <Eased at={isLit ? 1 : 0} opacity={[0, 1]} duration={isLit ? LIGHT_UP_MS : FADE_MS} style={styles.edge} />
    </>
  );
}

const styles = StyleSheet.create({
  edge: {
    position: 'absolute',
    inset: 0,
    borderWidth: 1,
    borderColor: sessionColor.completed,
    borderRadius: radius.card,
    pointerEvents: 'none',
  },
  faint: { opacity: 0.3 },
});
