/** From one step to the next. */
export const STEP_PX = 14;

const PER_UNIT = 10;
const toTenths = (value: number) => Math.round(value * PER_UNIT);

/** Which value of a ruler lies where, in steps of a tenth. */
export function createRulerScale(min: number, max: number) {
  const clamp = (value: number) => Math.min(max, Math.max(min, toTenths(value) / PER_UNIT));
  return {
    clamp,
    get values(): number[] {
      const count = toTenths(max - min) + 1;
      return Array.from({ length: count }, (_, step) => toTenths(min + step / PER_UNIT) / PER_UNIT);
    },
    offsetOf: (value: number): number => toTenths(value - min) * STEP_PX,
    valueAt: (offset: number): number => clamp(min + Math.round(offset / STEP_PX) / PER_UNIT),
  };
}
