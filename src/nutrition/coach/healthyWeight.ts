/** Below this body mass index, losing weight does harm. */
const LEAST_BMI = 18.5;

/** The least healthy weight for somebody so tall, in tenths of a kilogram. */
const lightestKg = (heightCm: number): number => Math.ceil((10 * LEAST_BMI * heightCm ** 2) / 100 ** 2) / 10;

export interface Figure {
  weightKg: number | null;
  heightCm: number | null;
}

export const isLight = ({ heightCm, weightKg }: Figure): boolean =>
  heightCm !== null && weightKg !== null && weightKg < lightestKg(heightCm);

/** Why somebody shouldn't lose weight, or not so much; empty when they may. */
export function harmOfLosing(figure: Figure, target: number | null): string {
  const { heightCm } = figure;
  if (heightCm === null) return '';
  const lightest = lightestKg(heightCm);
  const healthy = `For your height, a healthy weight begins at ${lightest} kg.`;
  if (isLight(figure)) return `${healthy} Your coach gladly helps you to hold yours, or to gain some.`;
  return target !== null && target < lightest ? `${healthy} Choose a target from there on.` : '';
}
