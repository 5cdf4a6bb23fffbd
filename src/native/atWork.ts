/** Also counts what copies of the app do that a test has loaded beside its own. */
const shared = globalThis as { testedWork?: number };

/** For the fakes: this takes its time, and `settle` and the next test wait for it. */
export async function atWork<Result>(work: Promise<Result>): Promise<Result> {
  shared.testedWork = (shared.testedWork ?? 0) + 1;
  try {
    return await work;
  } finally {
    shared.testedWork! -= 1;
  }
}

export const isAtWork = () => (shared.testedWork ?? 0) > 0;
