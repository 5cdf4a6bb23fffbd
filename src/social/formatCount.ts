/** How many likes or comments something has, short enough to stand below a button: 999, 1.0k, 1.2k. */
export const formatCount = (count: number): string =>
  count < 1000 ? String(count) : `${(Math.round(count / 100) / 10).toFixed(1)}k`;
