import { fitWithin } from './fitWithin';

it.each([
  [4000, 3000, 2048, 1536],
  [3000, 4000, 1536, 2048],
  [1000, 800, 1000, 800],
])('makes %i × %i into %i × %i', (width, height, fittingWidth, fittingHeight) => {
  expect(fitWithin(2048, { width, height })).toEqual({ width: fittingWidth, height: fittingHeight });
});
