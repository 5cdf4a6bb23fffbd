/** So many weeks with a run say what somebody is used to. */
const TELLING_WEEKS = 4;

/** What somebody is used to. Weeks without a run don't change who they are. */
export class Habit {
  private weeks: { km: number; longestKm: number }[] = [];
  /** Since the last run. */
  weeksOff = 0;

  /** One week after the other. */
  add(km: number, longestKm: number): void {
    if (km > 0) this.weeks = [...this.weeks, { km, longestKm }].slice(-TELLING_WEEKS);
    this.weeksOff = km > 0 || this.weeks.length === 0 ? 0 : this.weeksOff + 1;
  }

  /** A run or two that somebody has logged isn't all that they ran. */
  get isKnown(): boolean {
    return this.weeks.length >= TELLING_WEEKS - 1;
  }

  /** A usual week: the mean of the two best, as anybody misses a run now and then. Null before the first run. */
  get usualKm(): number | null {
    const [best, second = best] = this.weeks.map(({ km }) => km).sort((a, b) => b - a);
    return best === undefined ? null : (best + second!) / 2;
  }

  /** The longest run of these weeks. */
  get longestKm(): number {
    return this.weeks.length === 0 ? Infinity : Math.max(...this.weeks.map(({ longestKm }) => longestKm));
  }
}
