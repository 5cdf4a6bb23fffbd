import { StyleSheet, View } from 'react-native';

import { tabBadges } from '../registry';
import { color, shadow } from '../theme';
import { StillView } from '../widgets/press/StillView';
import { BadgedBarButton, BarButton } from './BarButton';
import type { BarEntry } from './barEntries';
import { TAB_BAR_HEIGHT, TAB_BAR_SIDE_MARGIN, tabBarBottomOffset } from './barGeometry';
import { CreateButton, LogInButton } from './CreateButton';

interface TabBarProps {
  left: BarEntry[];
  right: BarEntry[];
  /** The screen of the section that shows now, which may be one without a button. */
  currentSection: string;
  isLoggedIn: boolean;
  bottomInset: number;
  /** It has just come into sight, and takes no touches yet. */
  isSettling?: boolean;
  onOpen(screen: string): void;
  onCreate(): void;
  onLogIn(): void;
}

export function TabBar({
  left,
  right,
  currentSection,
  isLoggedIn,
  bottomInset,
  isSettling = false,
  ...actions
}: TabBarProps) {
  const badges = tabBadges.useAll();

  const button = (entry: BarEntry) => {
    const badge = isLoggedIn ? badges.find(({ tab }) => tab === entry.key) : undefined;
    const common = {
      entry,
      isCurrent: entry.screen === currentSection,
      onPress: () => actions.onOpen(entry.screen),
    };
    if (badge) return <BadgedBarButton key={entry.key} badge={badge} {...common} />;
    return <BarButton key={entry.key} {...common} />;
  };
  // Two lists: to a screen reader a list of tabs has nothing else in it, and between them lies Create.
  const tabs = (entries: BarEntry[]) =>
    entries.length > 0 && (
      <View role="tablist" style={[styles.tabs, { flex: entries.length }]}>
        {entries.map(button)}
      </View>
    );

  return (
    <StillView
      role="navigation"
      aria-label="Sections"
      isStill={isSettling}
      style={[styles.bar, { bottom: tabBarBottomOffset(bottomInset) }]}
    >
      {tabs(left)}
      {isLoggedIn ? <CreateButton onPress={actions.onCreate} /> : <LogInButton onPress={actions.onLogIn} />}
      {tabs(right)}
    </StillView>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: TAB_BAR_SIDE_MARGIN,
    right: TAB_BAR_SIDE_MARGIN,
    height: TAB_BAR_HEIGHT,
    flexDirection: 'row',
    paddingHorizontal: 6,
    borderWidth: 1,
    borderColor: color.divider,
    borderRadius: TAB_BAR_HEIGHT / 2,
    backgroundColor: color.raised,
    boxShadow: shadow.floating,
  },
  tabs: { flexDirection: 'row' },
});
