/** @jest-environment node */
import { testService, type TestService } from '../../testService';

let service: TestService;
// Both tests share this one service, so the run deleted at the end stays deleted for whatever is
// added after it.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('the style leads to the tiles of the same service, and names whose map it is', async () => {
  const { body } = await service.ask('GET /api/map/style.json');
  const { attribution, tiles } = body.sources.city;
  expect(attribution).toBe('© OpenStreetMap contributors');
  // URL percent-encodes the braces of the template, hence the odd search text. Only the numbers
  // are put in; the ending .mvt, without which the route answers 204, has to come from the
  // template.
  const tileAt = (place: string) =>
    service.ask(`GET ${new URL(tiles[0]).pathname.replace('%7Bz%7D/%7Bx%7D/%7By%7D', place)}`);
  expect(await tileAt('10/262/380')).toMatchObject({ status: 200, headers: { 'content-length': '67975' } });
  expect((await tileAt('10/1/1')).status).toBe(204);
});

test('a run’s picture is drawn for those who know its address, as long as there is the run', async () => {
  const ana = await service.askAs('ana');
  const [run] = (await ana('GET /api/running/runs/')).body;
  const { url } = (await ana(`GET /api/running/runs/${run.id}/`)).body.mapPreview;
  const answers = await Promise.all([service.app.inject(url), service.app.inject(url)]);
  // 400 by 250 points, drawn with two dots to a point, make 800 by 500.
  for (const { headers, rawPayload } of answers) {
    expect(headers['content-type']).toBe('image/png');
    // Its size, as a PNG says it.
    expect([rawPayload.readUInt32BE(16), rawPayload.readUInt32BE(20)]).toEqual([800, 500]);
  }
  // The run still exists here, so this 404 is owed to the changed address alone. The deletion has
  // to come after it.
  expect((await service.ask(`GET ${url.replace(/.{5}\.png/, '00000.png')}`)).status).toBe(404);
  await ana(`DELETE /api/running/runs/${run.id}/`);
  expect((await service.ask(`GET ${url}`)).status).toBe(404);
});
