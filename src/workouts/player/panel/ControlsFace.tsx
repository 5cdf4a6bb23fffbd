/*
 * Draws the panel from a model and sends presses and typed text back through callbacks, keeping no
 * state of its own. In draft mode each metric is a field to type into, in any other mode a cell to
 * press. The row with the steps between exercises stays when the metrics are collapsed. The tab
 * only asks for a toggle: the look changes once a model with another `collapsed` comes in.
 */
import { StyleSheet, View } from 'react-native';

import { FilmSteps } from '@/exercises/film/FilmSteps';
import { size } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { WorkoutPlayerControlsEvents } from './controls.types';
import type { WorkoutPlayerControlsModel } from './model';
import { PressedMetric } from './PressedMetric';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';
import { TypedMetric, type Reporting } from './TypedMetric';

interface ControlsFaceProps extends WorkoutPlayerControlsEvents {
  /**
   * Its `controlKey` is part of each typed field's React key: while it stays the same a field
   * keeps its focus and unfinished text, and a new one mounts fresh fields.
   */
  model: WorkoutPlayerControlsModel;
  /**
   * Applied last in the panel's styles, so it holds both collapsed and expanded.
   */
  bottomPadding: number;
  /**
   * With "change" the fields tell every change, with "commit" only the value that is there when a
   * field is left.
   */
  reporting: Reporting;
  /**
   * Only typed fields get it, so it stays silent while the metrics are pressed cells.
   */
  onTyping?(isTyping: boolean): void;
}

/** What there is to see of the panel. It fills the box it is put into. */
export function ControlsFace({ model, bottomPadding, reporting, onTyping, ...on }: ControlsFaceProps) {
  const { collapsed } = model;
  // The tab is a sibling of the panel, not its child, since the panel hides its overflow and would
  // cut off the half that stands above its edge. Its `reach` fills up the touch size: if that were
  // 44 and the tab 24 high, 10 on both sides would make 44.
  return (
    <View style={styles.face}>
      <View style={[styles.panel, !collapsed && styles.expanded, { paddingBottom: bottomPadding }]}>
        {!collapsed && (
          <View style={styles.metrics}>
            {model.metrics.map((metric) =>
              model.mode === 'draft' ? (
                <TypedMetric
                  key={`${model.controlKey} ${metric.field}`}
                  metric={metric}
                  reporting={reporting}
                  onChange={(text) => on.onMetricChange(metric.field, text)}
                  onTyping={onTyping}
                />
              ) : (
                // The same for all exercises, so that nothing but the numbers changes from one to the next.
                <PressedMetric key={metric.field} metric={metric} onPress={() => on.onMetricPress(metric.field)} />
              ),
            )}
          </View>
        )}
        <View style={[styles.row, collapsed && styles.rowAlone]}>
          <FilmSteps
            position={model.currentIndex}
            count={model.totalCount}
            onPrevious={model.canGoPrevious ? on.onPrevious : undefined}
            onNext={on.onNext}
            isNextDone={model.nextAction === 'done'}
          />
        </View>
      </View>
      <Touchable
        role="button"
        aria-label={collapsed ? 'Expand workout controls' : 'Collapse workout controls'}
        aria-expanded={!collapsed}
        onPress={on.onToggleCollapsed}
        reach={(size.touch - dimensions.toggleHeight) / 2}
        style={styles.toggle}
      >
        <Icon name={collapsed ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="accent" />
      </Touchable>
    </View>
  );
}

/**
 * Read here at module level for the styles; the component above may use them too, as it runs only
 * after the module is evaluated.
 */
const { colors, dimensions } = tokens;
/** Below the tab, which reaches into the panel. */
const TOP = dimensions.topPadding + 6;
/**
 * The base padding of the panel, which `expanded` replaces with `TOP`.
 */
const TOP_COLLAPSED = 12;

/**
 * The base styles are the collapsed look, and `expanded` must come later in the array to win.
 * Collapsed, the panel has no background and lets touches through beside the row, which then
 * brings its own background.
 */
const styles = StyleSheet.create({
  face: { flex: 1, pointerEvents: 'box-none' },
  // From the bottom up: while the box grows, what is above comes into sight.
  panel: {
    flex: 1,
    justifyContent: 'flex-end',
    paddingTop: TOP_COLLAPSED,
    paddingHorizontal: dimensions.horizontalPadding,
    overflow: 'hidden',
    pointerEvents: 'box-none',
  },
  expanded: {
    justifyContent: 'space-between',
    gap: dimensions.fieldGap,
    paddingTop: TOP,
    borderTopLeftRadius: dimensions.panelTopRadius,
    borderTopRightRadius: dimensions.panelTopRadius,
    backgroundColor: colors.background,
    pointerEvents: 'auto',
  },
  metrics: { flexDirection: 'row', flexWrap: 'wrap', gap: dimensions.fieldGap },
  row: { flexDirection: 'row', alignItems: 'stretch', height: size.touch },
  rowAlone: {
    flex: 1,
    alignItems: 'center',
    paddingHorizontal: dimensions.horizontalPadding,
    borderRadius: 16,
    backgroundColor: colors.background,
  },
  toggle: {
    position: 'absolute',
    top: -dimensions.toggleHeight / 2,
    alignSelf: 'center',
    width: dimensions.toggleWidth,
    height: dimensions.toggleHeight,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.toggleBorder,
    borderRadius: dimensions.toggleRadius,
    backgroundColor: colors.toggleBackground,
  },
});
