/** Of a runner's speed between two fixes, squared: how much it changes by itself. */
const ACCELERATION_VARIANCE = 0.36;

/** A constant-velocity Kalman filter for one direction, in metres and seconds. */
export class AxisKalman {
  private started = false;
  private p = 0;
  private v = 0;
  private Ppp = 0;
  private Ppv = 0;
  private Pvv = 0;

  /** The next sample starts it afresh. */
  reset(): void {
    this.started = false;
  }

  /** Takes a measured position with its variance, `dt` after the last one, and gives the likely position. */
  filter(z: number, r: number, dt: number): number {
    if (!this.started) {
      Object.assign(this, { started: true, p: z, v: 0, Ppp: r, Ppv: 0, Pvv: 4 });
      return z;
    }
    // The order matters: each line takes what those before it have left.
    this.p += this.v * dt;
    this.Ppp += dt * (2 * this.Ppv + dt * this.Pvv) + (ACCELERATION_VARIANCE / 4) * dt ** 4;
    this.Ppv += dt * this.Pvv + (ACCELERATION_VARIANCE / 2) * dt ** 3;
    this.Pvv += ACCELERATION_VARIANCE * dt ** 2;

    const s = this.Ppp + r;
    const kp = this.Ppp / s;
    const kv = this.Ppv / s;
    const error = z - this.p;
    this.p += kp * error;
    this.v += kv * error;
    this.Pvv -= kv * this.Ppv;
    this.Ppp *= 1 - kp;
    this.Ppv *= 1 - kp;
    return this.p;
  }
}

const LONGEST_GAP_S = 15;
const BEST_ACCURACY_M = 3;

/** Takes the jitter out of the positions that become the route. After a long gap it starts afresh. */
export class RouteSmoother {
  static readonly M_PER_DEG = 111_320;

  private readonly kLat = new AxisKalman();
  private readonly kLon = new AxisKalman();
  private origin: { lat: number; lon: number; cosLat: number } | null = null;
  private lastTs = 0;

  reset(): void {
    this.origin = null;
    this.kLat.reset();
    this.kLon.reset();
  }

  /** Latitude and longitude of the smoothed position. */
  push(latitude: number, longitude: number, accuracyM: number, timestamp: number): [number, number] {
    const gap = (timestamp - this.lastTs) / 1000;
    if (!this.origin || gap > LONGEST_GAP_S || gap <= 0) {
      this.reset();
      const cosLat = Math.max(0.2, Math.cos((latitude * Math.PI) / 180));
      this.origin = { lat: latitude, lon: longitude, cosLat };
    }
    this.lastTs = timestamp;

    const { lat, lon, cosLat } = this.origin!;
    const mPerDegLon = RouteSmoother.M_PER_DEG * cosLat;
    const variance = Math.max(accuracyM, BEST_ACCURACY_M) ** 2;
    const dt = Math.min(Math.max(gap, 0.2), LONGEST_GAP_S);
    const north = this.kLat.filter((latitude - lat) * RouteSmoother.M_PER_DEG, variance, dt);
    const east = this.kLon.filter((longitude - lon) * mPerDegLon, variance, dt);
    return [lat + north / RouteSmoother.M_PER_DEG, lon + east / mPerDegLon];
  }
}
