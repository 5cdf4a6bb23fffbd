/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { skyAt } from './sky';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('answers what was asked for, to everybody', async () => {
  const query = 'latitude=51.507&longitude=-0.128&current=temperature_2m,weather_code,is_day&timezone=auto';
  const { body, status } = await service.ask(`GET /v1/forecast?${query}`);
  expect(status).toBe(200);
  // `toEqual` also fails on a surplus key, so this checks that nothing comes along that wasn't
  // asked for.
  expect(body.current).toEqual({
    time: expect.any(String),
    interval: 900,
    temperature_2m: expect.any(Number),
    weather_code: expect.any(Number),
    is_day: expect.any(Number),
  });
  expect((await service.ask('GET /v1/forecast?latitude=91&longitude=0')).status).toBe(400);
  // Every plain object inherits `constructor`, so a lookup that doesn't ask for own keys would
  // take it for a variable.
  expect((await service.ask('GET /v1/forecast?latitude=1&longitude=0&current=constructor')).status).toBe(400);
});

/** The mean over a month, at the same hour. */
function usualAt(latitude: number, longitude: number, month: string, hour: number): number {
  // Every month has 28 days. Averaging over them evens out the random part of `skyAt`, which alone
  // can shift a single moment by up to 4 degrees.
  const days = Array.from({ length: 28 }, (_, index) => new Date(Date.parse(`${month}-01T00:00:00Z`) + (index * 24 + hour) * 36e5)); // prettier-ignore
  return days.reduce((sum, moment) => sum + skyAt(latitude, longitude, moment).temperature_2m, 0) / days.length;
}

test('suits the place, the season and the hour', () => {
  const [oslo, nairobi, sydney] = [[59.9, 10.8], [-1.3, 36.8], [-33.9, 151.2]] as const; // prettier-ignore
  expect(usualAt(...oslo, '2027-07', 12)).toBeGreaterThan(usualAt(...oslo, '2027-01', 12) + 12);
  // Hours are in UTC: at 151.2 degrees east the sun is about ten hours ahead, so 2 is noon in
  // Sydney.
  expect(usualAt(...sydney, '2027-01', 2)).toBeGreaterThan(usualAt(...sydney, '2027-07', 2) + 5);
  expect(usualAt(...nairobi, '2027-01', 12)).toBeGreaterThan(usualAt(...nairobi, '2027-01', 0));
  const isDay = (place: readonly [number, number], time: string) =>
    skyAt(...place, new Date(`2027-06-21T${time}Z`)).is_day;
  // By the sun it is about 20:43 in Oslo, still light at midsummer, 06:05 in Sydney, before a
  // winter sunrise, and 22:27 in Nairobi. Sydney at 02:00 has noon.
  expect([isDay(oslo, '20:00'), isDay(sydney, '20:00'), isDay(sydney, '02:00'), isDay(nairobi, '20:00')]).toEqual([1, 0, 1, 0]); // prettier-ignore
});
