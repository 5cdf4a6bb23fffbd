/** Thrown anywhere below a route to refuse the request; the answer is `{ detail, ...more }`. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    detail: string,
    readonly more: Record<string, unknown> = {},
  ) {
    super(detail);
  }
}
