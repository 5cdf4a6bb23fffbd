/** @jest-environment node */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { people } from './records';
import { testService, type TestService } from '../../testService';

/**
 * One service and one session serve all tests here, so changes to Ana's profile carry over from
 * test to test.
 */
let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService();
  ana = await service.askAs('ana');
});
afterAll(() => service.stop());

describe('the profile', () => {
  // The goal is sent in both spellings with different values, and the camel case one, which comes
  // later, wins. Null empties a text to '' but leaves a number null, and the last name, which is
  // not sent, stays as it was.
  test('takes changes in both key styles, numbers as texts, and null to clear a value', async () => {
    const { status, body } = await ana('PATCH /api/me/', {
      firstName: 'Anita',
      activity_level: 'light',
      fitness_goal: 'lose_fat',
      fitnessGoal: 'maintain',
      weightKg: '75.50',
      heightCm: null,
      country: null,
      primarySport: 'running,cycling',
    });
    expect(status).toBe(200);
    expect(body).toMatchObject({
      firstName: 'Anita',
      lastName: 'Ribeiro',
      activityLevel: 'light',
      fitnessGoal: 'maintain',
      weightKg: 75.5,
      heightCm: null,
      country: '',
      primarySport: 'running,cycling',
    });
    // The answer to a change has to equal what a later read gives, so the change was really
    // stored.
    expect((await ana('GET /api/me/')).body).toEqual(body);
  });

  // An order sent along with the tabs is kept, and a change to something else leaves both alone.
  // Tabs sent alone reset the order to null, even when they are the same tabs as before.
  test('forgets the order of the bar when other tabs are chosen without one', async () => {
    const navigationTabs = ['feed', 'workouts'];
    const both = { navigationTabs, navLayout: ['home', 'feed', 'workouts'] };
    expect((await ana('PATCH /api/me/', both)).body).toMatchObject(both);
    expect((await ana('PATCH /api/me/', { city: 'Porto' })).body).toMatchObject(both);
    expect((await ana('PATCH /api/me/', { navigation_tabs: navigationTabs })).body).toMatchObject({ navLayout: null });
  });

  test("changes neither what isn't one's own to change nor anybody else", async () => {
    // Read afresh at each call and compared as text, so a row changed in place would show as well.
    const others = () => service.data.table(people).filter((person) => person.id !== 1);
    const before = JSON.stringify(others());
    const { body } = await ana('PATCH /api/me/', {
      id: 2,
      username: 'ben',
      email: 'ben@kavel.example',
      level: 99,
      followersCount: 1000,
      passwordHash: 'x',
      isDemoAccount: false,
    });
    expect(body).toMatchObject({ id: 1, username: 'ana', email: 'ana@kavel.example', level: 14, followersCount: 8 });
    expect(JSON.stringify(others())).toBe(before);
    // Signing in still works, so the password hash that was sent did not replace the real one.
    await service.signIn('ana');
  });

  // Most numbers lie just past a limit: 8 training days of 7, five tabs of four, 101 letters of
  // 100. The panels lack their hidden list and give a text as order. The last two are a body that
  // is a list and one that is broken JSON.
  test.each([
    [{ weightKg: 'heavy' }],
    [{ weightKg: -3 }],
    [{ gender: 'Female' }],
    [{ dateOfBirth: '2001-02-30' }],
    [{ trainingDaysPerWeek: 8 }],
    [{ isPrivate: 'yes' }],
    [{ primarySport: 'chess' }],
    [{ navigationTabs: [] }],
    [{ navigationTabs: ['feed', 'running', 'progress', 'workouts', 'notes'] }],
    [{ navLayout: ['home', 'home'] }],
    [{ homePanels: { order: 'all' } }],
    [{ firstName: 'x'.repeat(101) }],
    ['[]'],
    ['{"firstName"'],
  ])('refuses %j and changes nothing', async (changes) => {
    const before = (await ana('GET /api/me/')).body;
    expect(await ana('PATCH /api/me/', changes)).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
    expect((await ana('GET /api/me/')).body).toEqual(before);
  });

  // Two requests are waiting for Ben in the demo data. Both turn into followers, so the count
  // rises by 2 and none is left waiting.
  test('accepts the waiting followers when it becomes public', async () => {
    const ben = await service.askAs('ben');
    const { followersCount } = (await ben('GET /api/me/')).body;
    const { body } = await ben('PATCH /api/me/', { isPrivate: false });
    expect(body).toMatchObject({ followersCount: followersCount + 2, followRequestsCount: 0 });
  });
});

describe('the avatar', () => {
  // The type is declared as JPEG whatever the bytes are, so a refusal has to come from the
  // content.
  const form = (bytes: BlobPart, name = 'avatar') => {
    const body = new FormData();
    body.append(name, new Blob([bytes], { type: 'image/jpeg' }), 'avatar.jpg');
    return body;
  };
  const portrait = () => readFile(join(__dirname, '../../demo/media/people/mia.jpg'));
  // The folder appears with the first upload; until then it counts as empty.
  const kept = () => readdir(join(service.dataDir, 'uploads/avatars')).catch(() => []);

  // The pictures are asked for without signing in. The second upload removes the first file, hence
  // the 404, and after the removal the folder is empty again.
  test('is shown to everybody, replaced and removed', async () => {
    const first = (await ana('POST /api/me/avatar/', form(await portrait()))).body.avatarUrl;
    const second = (await ana('POST /api/me/avatar/', form(await portrait()))).body.avatarUrl;
    expect((await service.ask(`GET ${first}`)).status).toBe(404);
    expect(await service.ask(`GET ${second}`)).toMatchObject({
      status: 200,
      headers: { 'content-type': 'image/jpeg' },
    });
    expect((await ana('GET /api/me/')).body.avatarUrl).toBe(second);

    expect((await ana('DELETE /api/me/avatar/')).status).toBe(204);
    expect((await ana('GET /api/me/')).body.avatarUrl).toBeNull();
    expect(await kept()).toEqual([]);
  });

  test('does not tell where it was taken', async () => {
    const picture = await portrait();
    // A JPEG application segment with Exif data. Its length field says 0x11, which is 17: two
    // bytes for the length itself, six for the Exif header and nine for the text.
    const place = Buffer.from('\xff\xe1\0\x11Exif\0\0GPS 41 52', 'latin1');
    // Goes right behind the two bytes that open every JPEG, where such a segment belongs.
    const taken = Buffer.concat([picture.subarray(0, 2), place, picture.subarray(2)]);
    const { avatarUrl } = (await ana('POST /api/me/avatar/', form(taken))).body;
    const { rawPayload } = await service.app.inject(avatarUrl);
    expect(rawPayload.includes('GPS')).toBe(false);
    // The end of the file is unchanged, so the segment was cut out without encoding the picture
    // again.
    expect(rawPayload.subarray(-1000)).toEqual(picture.subarray(-1000));
    await ana('DELETE /api/me/avatar/');
  });

  // The bodies are functions because the picture is read from disk only when a case runs. 11e6
  // bytes on top of the portrait exceed the limit of 10,485,760 and give 413; a JSON body is no
  // form and gives 406.
  test.each<[string, () => Promise<FormData | object>, number]>([
    ['a page that calls itself a picture', async () => form('<script>alert(1)</script>'), 400],
    ['a picture cut off in its first bytes', async () => form((await portrait()).subarray(0, 20)), 400],
    ['a picture under another name', async () => form(await portrait(), 'file'), 400],
    ['a picture that is too large', async () => form(Buffer.concat([await portrait(), Buffer.alloc(11e6)])), 413],
    ['an empty form', async () => new FormData(), 400],
    ['no form at all', async () => ({ avatar: 'me' }), 406],
  ])('is not %s', async (_, body, status) => {
    expect(await ana('POST /api/me/avatar/', await body())).toMatchObject({
      status,
      body: { detail: expect.any(String) },
    });
    // Nothing refused may leave a file behind. This counts on the tests above having removed their
    // avatars.
    expect(await kept()).toEqual([]);
  });
});
