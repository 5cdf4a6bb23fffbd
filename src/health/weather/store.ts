import { createDeviceStore } from '@/core/deviceStore';
import { keyValue } from '@/native/keyValue';
import { location } from '@/native/location';

import { isRecent } from '../isRecent';
import { withTimeLimit } from '../timeLimit';
import { fetchForecast, type Place, type WeatherSnapshot } from './forecast';

type Shown = { [Field in keyof WeatherSnapshot]: WeatherSnapshot[Field] | null } & {
  isDay: boolean;
  /** When the service was asked for it, in ISO 8601. */
  lastFetchedAt: string | null;
};

interface WeatherStore extends Shown {
  loading: boolean;
  /** Whether the app may know where the phone is; null until it has looked. */
  permissionGranted: boolean | null;
  /** Asks the service at most every half hour unless forced. Never rejects. */
  refresh(force?: boolean): Promise<void>;
  /** Lets the person allow to be located. Never rejects. */
  requestPermission(): Promise<void>;
}

type KeptWeather = WeatherSnapshot & Place & { fetchedAt: string };

const KEY = 'weather.v1';
const PAUSE_MS = 30 * 60 * 1000;
/** After that the sky has changed, and no weather is better than an old one. */
const LIFETIME_MS = 6 * 60 * 60 * 1000;
const LOCATING_MS = 10_000;

const NONE: Shown = {
  temperatureC: null,
  feelsLikeC: null,
  humidity: null,
  windKmh: null,
  weatherCode: null,
  isDay: true,
  lastFetchedAt: null,
};

async function readKept(): Promise<KeptWeather | null> {
  try {
    const kept = JSON.parse((await keyValue.getItem(KEY)) ?? 'null') as KeptWeather | null;
    return typeof kept?.temperatureC === 'number' && typeof kept.lat === 'number' ? kept : null;
  } catch {
    return null;
  }
}

/** Where the phone is, else where it was when it last asked for the weather. */
async function findPlace(): Promise<Place | null> {
  try {
    const { coords } = await withTimeLimit(LOCATING_MS, location.find());
    return { lat: coords.latitude, lon: coords.longitude };
  } catch {
    return readKept();
  }
}

export const useWeatherStore = createDeviceStore<WeatherStore>(
  'It rains on everybody who uses this phone.',
  (set, get) => {
    let hasReadKept = false;

    const showKept = async () => {
      if (hasReadKept) return;
      hasReadKept = true;
      const kept = await readKept();
      if (!kept || !isRecent(kept.fetchedAt, LIFETIME_MS)) return;
      const { fetchedAt, lat, lon, ...snapshot } = kept;
      set({ ...snapshot, lastFetchedAt: fetchedAt });
    };

    const bringUpToDate = async (force: boolean) => {
      if (!isRecent(get().lastFetchedAt, LIFETIME_MS)) set(NONE);
      await showKept();
      const permissionGranted = await location.hasPermission('rough').catch(() => false);
      set({ permissionGranted });
      if (!permissionGranted || (!force && isRecent(get().lastFetchedAt, PAUSE_MS))) return;

      const place = await findPlace();
      if (!place) return;
      const snapshot = await fetchForecast(place);
      const fetchedAt = new Date().toISOString();
      set({ ...snapshot, lastFetchedAt: fetchedAt });
      const kept: KeptWeather = { ...snapshot, fetchedAt, lat: place.lat, lon: place.lon };
      await keyValue.setItem(KEY, JSON.stringify(kept));
    };

    return {
      ...NONE,
      loading: false,
      permissionGranted: null,

      async refresh(force = false) {
        if (get().loading) return;
        set({ loading: true });
        // What is known stays, and the next look tries again.
        await bringUpToDate(force).catch(() => {});
        set({ loading: false });
      },

      async requestPermission() {
        const permissionGranted = await location.allow('rough').catch(() => false);
        set({ permissionGranted });
        if (permissionGranted) await get().refresh(true);
      },
    };
  },
);
