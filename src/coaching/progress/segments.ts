export const SEGMENTS = [
  { value: 'lifting', label: 'Lifting' },
  { value: 'running', label: 'Running' },
  { value: 'body', label: 'Body' },
] as const;
export type ProgressSegment = (typeof SEGMENTS)[number]['value'];

/** Whatever an address says: what names none opens the first. */
export function asProgressSegment(param: string | string[] | undefined): ProgressSegment {
  const [name] = [param].flat();
  return SEGMENTS.find(({ value }) => value === name)?.value ?? 'lifting';
}

/** Undefined beyond the first and the last. */
export function neighbourOf(segment: ProgressSegment, step: 1 | -1): ProgressSegment | undefined {
  return SEGMENTS[SEGMENTS.findIndex(({ value }) => value === segment) + step]?.value;
}
