/** For a view that is drawn but not in sight: neither a screen reader nor a browser's Tab key finds it there. */
export const outOfReach = (isAway: boolean) => ({ 'aria-hidden': isAway, inert: isAway });
