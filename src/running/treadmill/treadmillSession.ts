import type { GuideSegment } from '../tracking/guide';

export interface TreadmillTick {
  /** How many segments were completed. */
  advanced: number;
  /** Seconds of each kilometre that was completed, with one decimal. */
  crossedSplits: number[];
}

const oneDecimal = (value: number) => Math.round(value * 10) / 10;

/**
 * A run on a treadmill: distance comes from the speed of the belt and the time that passes. It reads no clock: whoever
 * calls says what time it is, in milliseconds. All its fields are plain, so that the device can keep them.
 */
export class TreadmillSession {
  /** Sums of speeds miss a whole number by a hair. */
  static readonly EPS = 0.000001;

  speedMps: number;
  lastIntegrateMs: number;
  pausedTotalMs = 0;
  pauseStartMs = 0;
  paused = false;
  distanceM = 0;
  /** Whole seconds without pauses. */
  elapsedS = 0;
  /** The current segment; the guide's length once all are done. */
  guideIdx = 0;
  /** Seconds of each whole kilometre. */
  splits: number[] = [];
  /** The last whole kilometre, and the exact running time at which it was passed. */
  splitAnchor = { km: 0, elapsedExact: 0 };
  /** Where the current segment began. */
  segStart = { elapsed: 0, distance: 0 };

  constructor(
    readonly guide: readonly GuideSegment[],
    speedKmh: number,
    readonly startMs: number,
  ) {
    this.speedMps = speedKmh / 3.6;
    this.lastIntegrateMs = startMs;
  }

  /** Goes on with a session that the device has kept; it is paused since the last moment that is known of it. */
  static restore(kept: TreadmillSession): TreadmillSession {
    const session = Object.assign(new TreadmillSession(kept.guide, 0, kept.startMs), kept);
    session.pause(session.lastIntegrateMs);
    return session;
  }

  get isPaused(): boolean {
    return this.paused;
  }

  get speedKmh(): number {
    return this.speedMps * 3.6;
  }

  /** Of the current segment, from 0 to 1. */
  get segProgress(): number {
    const segment = this.guide[this.guideIdx];
    return segment ? Math.min(this.doneOf(segment) / segment.target, 1) : 0;
  }

  integrate(nowMs: number): void {
    if (this.paused) return;
    const seconds = Math.max(0, (nowMs - this.lastIntegrateMs) / 1000);
    this.lastIntegrateMs = nowMs;
    this.distanceM += this.speedMps * seconds;
    this.elapsedS = Math.floor(this.exactSeconds());
  }

  setSpeed(speedKmh: number, nowMs: number): void {
    this.integrate(nowMs);
    this.speedMps = speedKmh / 3.6;
  }

  pause(nowMs: number): void {
    if (this.paused) return;
    this.integrate(nowMs);
    this.paused = true;
    this.pauseStartMs = nowMs;
  }

  resume(nowMs: number): void {
    if (!this.paused) return;
    this.pausedTotalMs += nowMs - this.pauseStartMs;
    this.lastIntegrateMs = nowMs;
    this.paused = false;
  }

  /** However late it comes, everything that was completed since the last one is in its answer. */
  tick(nowMs: number): TreadmillTick {
    if (this.paused) return { advanced: 0, crossedSplits: [] };
    const before = { distance: this.distanceM, seconds: this.exactSeconds() };
    this.integrate(nowMs);
    return { advanced: this.advance(), crossedSplits: this.crossKilometres(before) };
  }

  private exactSeconds(): number {
    return (this.lastIntegrateMs - this.startMs - this.pausedTotalMs) / 1000;
  }

  private doneOf({ kind }: GuideSegment): number {
    return kind === 'time' ? this.elapsedS - this.segStart.elapsed : this.distanceM - this.segStart.distance;
  }

  /** What was run beyond a segment's end counts for the next one. */
  private advance(): number {
    let advanced = 0;
    for (let segment = this.guide[this.guideIdx]; segment; segment = this.guide[this.guideIdx]) {
      if (this.doneOf(segment) + TreadmillSession.EPS < segment.target) break;
      this.segStart =
        segment.kind === 'time'
          ? { elapsed: this.segStart.elapsed + segment.target, distance: this.distanceM }
          : { elapsed: this.elapsedS, distance: this.segStart.distance + segment.target };
      this.guideIdx += 1;
      advanced += 1;
    }
    return advanced;
  }

  /** A kilometre ends between two ticks: when, follows from how far the belt went between them. */
  private crossKilometres(before: { distance: number; seconds: number }): number[] {
    const crossed: number[] = [];
    const metres = this.distanceM - before.distance;
    const seconds = this.exactSeconds() - before.seconds;
    const lastKm = Math.floor((this.distanceM + TreadmillSession.EPS) / 1000);
    for (let km = this.splitAnchor.km + 1; km <= lastKm; km++) {
      const part = metres > 0 ? Math.min(1, Math.max(0, (km * 1000 - before.distance) / metres)) : 1;
      const elapsedExact = before.seconds + part * seconds;
      crossed.push(oneDecimal(elapsedExact - this.splitAnchor.elapsedExact));
      this.splitAnchor = { km, elapsedExact };
    }
    this.splits.push(...crossed);
    return crossed;
  }
}
