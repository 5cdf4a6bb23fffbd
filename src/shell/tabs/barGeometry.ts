export const TAB_BAR_HEIGHT = 56;
/** Between the bar and each side of the screen. */
export const TAB_BAR_SIDE_MARGIN = 16;
const TAB_BAR_LIFT = 0;

/** What a scrolling screen adds below its content, besides the bottom inset and a gap of its own. */
export const TAB_BAR_CLEARANCE = 54;

/** From the bottom of the screen to the bar. */
export const tabBarBottomOffset = (bottomInset: number): number => Math.max(bottomInset, 8) + TAB_BAR_LIFT;
