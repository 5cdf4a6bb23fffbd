import { addDays, weekdayOf } from '../../../clock';

export interface RaceEvent {
  /** Also names the year, as every race comes again. */
  id: string;
  name: string;
  city: string;
  country: string;
  date: string;
  distancesM: number[];
}

const K5 = 5000;
const K10 = 10_000;
const HALF = 21_097;
const MARATHON = 42_195;
const K50 = 50_000;

/** Races are held on a Sunday: [name, city, month, which Sunday of it, distances]. */
type Yearly = [name: string, city: string, month: number, sunday: 1 | 2 | 3 | 4, distancesM: number[]];

const CALENDAR: Record<string, Yearly[]> = {
  Australia: [
    ['Bayside Half Marathon', 'Melbourne', 2, 3, [K5, HALF]],
    ['Harbour Bridge 10K', 'Sydney', 5, 2, [K10]],
    ['River City Marathon', 'Brisbane', 7, 1, [K10, HALF, MARATHON]],
    ['Spring Coast Run', 'Perth', 10, 2, [K5, K10, HALF]],
  ],
  Austria: [
    ['Danube Spring Half', 'Linz', 4, 2, [K10, HALF]],
    ['Ring Road Marathon', 'Vienna', 5, 1, [HALF, MARATHON]],
    ['Old Town Night 5K', 'Salzburg', 8, 4, [K5]],
    ['Vineyard Run', 'Graz', 10, 3, [K10, HALF]],
  ],
  France: [
    ['Riverbank 10K', 'Lyon', 2, 2, [K5, K10]],
    ['Boulevards Marathon', 'Paris', 4, 3, [MARATHON]],
    ['Calanques Trail 50K', 'Marseille', 6, 2, [HALF, K50]],
    ['Atlantic Half Marathon', 'Nantes', 9, 4, [K10, HALF]],
    ['Lights of December 10K', 'Strasbourg', 12, 2, [K10]],
  ],
  Germany: [
    ['Winter Series Half', 'Hamburg', 1, 4, [K10, HALF]],
    ['Rhine Spring Run', 'Cologne', 3, 4, [K5, K10, HALF]],
    ['Isar Marathon', 'Munich', 5, 3, [HALF, MARATHON]],
    ['Summer Night 5K', 'Leipzig', 7, 2, [K5]],
    ['Capital Marathon', 'Berlin', 9, 4, [MARATHON]],
    ['Frost 10K', 'Dresden', 12, 1, [K10]],
  ],
  Portugal: [
    ['Tagus Half Marathon', 'Lisbon', 3, 2, [K10, HALF]],
    ['Douro Valley 50K', 'Porto', 6, 1, [HALF, K50]],
    ['Atlantic Marathon', 'Porto', 11, 1, [K10, MARATHON]],
  ],
  Switzerland: [
    ['Three Lakes 10K', 'Neuchâtel', 3, 3, [K5, K10]],
    ['Lakeside Marathon', 'Zurich', 4, 4, [K10, HALF, MARATHON]],
    ['Alpine Ultra 50K', 'Davos', 7, 4, [HALF, K50]],
    ['Bridges of Bern Half', 'Bern', 10, 1, [K10, HALF]],
    ['Old Town Sprint 5K', 'Basel', 11, 4, [K5]],
  ],
  'United Kingdom': [
    ['New Year 10K', 'London', 1, 2, [K10]],
    ['Castle Half Marathon', 'Edinburgh', 3, 1, [K10, HALF]],
    ['Northern Marathon', 'Manchester', 4, 3, [HALF, MARATHON]],
    ['Seafront 10K', 'Brighton', 6, 3, [K5, K10]],
    ['Peaks Ultra 50K', 'Sheffield', 9, 2, [K50]],
    ['Docklands Half', 'Cardiff', 10, 1, [HALF]],
  ],
  'United States': [
    ['Frozen Lake 10K', 'Minneapolis', 1, 3, [K5, K10]],
    ['Harbour 10K', 'Chicago', 2, 2, [K5, K10]],
    ['Desert Bloom Half', 'Phoenix', 3, 1, [K10, HALF]],
    ['Lakefront Spring 10K', 'Chicago', 4, 2, [K5, K10]],
    ['Golden Coast Marathon', 'San Diego', 6, 1, [HALF, MARATHON]],
    ['Canyon Rim 50K', 'Flagstaff', 8, 3, [K50]],
    ['Windy Shore Marathon', 'Chicago', 10, 2, [MARATHON]],
    ['Harbour Steps 5K', 'Boston', 11, 4, [K5]],
  ],
};

export const COUNTRIES = Object.keys(CALENDAR);

function sundayOf(year: number, month: number, which: number): string {
  const first = `${year}-${String(month).padStart(2, '0')}-01`;
  return addDays(first, 6 - weekdayOf(first) + 7 * (which - 1));
}

/** Each race's next edition after `today`, the soonest first. */
export function comingEvents(today: string): RaceEvent[] {
  const thisYear = Number(today.slice(0, 4));
  return Object.entries(CALENDAR)
    .flatMap(([country, races]) =>
      races.map(([name, city, month, which, distancesM]) => {
        const year = sundayOf(thisYear, month, which) > today ? thisYear : thisYear + 1;
        const id = `${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}-${year}`;
        return { id, name, city, country, date: sundayOf(year, month, which), distancesM };
      }),
    )
    .sort((a, b) => a.date.localeCompare(b.date));
}
