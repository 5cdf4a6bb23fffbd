import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useCoveredByKeyboard } from '@/shell/widgets/fields/useCoveredByKeyboard';

import type { WorkoutPlayerControlsProps } from './controls.types';
import { ControlsFace } from './ControlsFace';
import { panelBox, panelPlace } from './panelPlace';

/** The panel for a build that has no view of its own for it. It tells every change of a typed value. */
export const DrawnWorkoutPlayerControls = memo(function DrawnWorkoutPlayerControls(props: WorkoutPlayerControlsProps) {
  const { visible, bottomOffset, style, onLayout, ...face } = props;
  const [isTyping, setIsTyping] = useState(false);
  const { translateY, ...box } = panelPlace(props);
  const { measured, covered } = useCoveredByKeyboard();
  return (
    // Only for a field of its own: a title typed above needs the room.
    <View {...measured} style={[styles.screen, isTyping && { paddingBottom: covered }]}>
      <View style={styles.above}>
        <View
          onLayout={onLayout}
          aria-hidden={!visible}
          style={[panelBox, style, box, { pointerEvents: visible ? 'box-none' : 'none', transform: [{ translateY }] }]}
        >
          <ControlsFace {...face} reporting="change" onTyping={setIsTyping} />
        </View>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { position: 'absolute', inset: 0, zIndex: panelBox.zIndex, pointerEvents: 'box-none' },
  above: { flex: 1, pointerEvents: 'box-none' },
});
