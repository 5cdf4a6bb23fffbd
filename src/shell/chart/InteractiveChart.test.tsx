/*
 * Compares all of the chart's text at once, for two points, one and none.
 */
import { render } from '@testing-library/react';

import { InteractiveChart } from './InteractiveChart';

const points = [80, 79.4].map((value, index) => ({ label: `Dec ${index + 1}`, value }));
const textOf = (props: Partial<Parameters<typeof InteractiveChart>[0]>) => {
  const { container, unmount } = render(
    <InteractiveChart points={points} kind="line" formatValue={(value) => `${value.toFixed(1)} kg`} {...props} />,
  );
  const text = container.textContent;
  unmount();
  return text;
};

test('the newest point is told until another one is chosen', () => {
  // The texts follow each other without gaps: the newest label and value, the fall of 80 - 79.4 =
  // 0.6, then the axis with first label, range and last label.
  expect(textOf({})).toBe('Dec 279.4 kg▼ 0.6 kgDec 179.4 kg – 80.0 kgDec 2');
  // A single point has nothing to be compared with, and no axis.
  expect(textOf({ points: points.slice(0, 1) })).toBe('Dec 180.0 kg');
  expect(textOf({ points: [] })).toBe('');
});
