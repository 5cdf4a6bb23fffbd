/*
 * Lets a person read and change their own profile and avatar. A change passes through a table of
 * readers, one for each field that may be changed, before it reaches the stored person; going
 * public also accepts the requests still waiting. An avatar is recognised by its bytes, freed of
 * its location data and written under a new name, and only then does the person point to it and
 * the former file go. Profile answers add the follow counts and leave out what is internal.
 */
import { FITNESS_GOALS } from '../../../src/core/contract/goals';
import { randomUUID } from 'node:crypto';
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';

import type { Area } from '../../area';
import type { Data } from '../../data';
import {
  changes,
  day,
  distinct,
  flag,
  inCamelCase,
  listOf,
  nullable,
  number,
  oneOf,
  record,
  text,
  type Reader,
} from '../../input';
import { acceptRequest } from './followNews';
import { followCounts, follows, NAV_KEYS, NAV_TABS, people, type Person, type Profile } from './records';
import { pictureType } from '../../media/pictures';
import { withoutPlace } from '../../media/withoutPlace';
import { Refusal } from '../../refusal';

const MAX_AVATAR_BYTES = 10 * 1024 * 1024;
/**
 * Tells uploaded avatars from other pictures: only a file under this path is deleted when the
 * avatar changes.
 */
const AVATAR_PATH = '/media/uploads/avatars/';

const SPORTS = ['weightlifting', 'running', 'cycling', 'swimming', 'team_sports', 'mixed'] as const;
const readSports = distinct(listOf(oneOf(...SPORTS)));

/** What may be changed, and to what; null clears a value. Everything else in a request is ignored. */
const PROFILE: { [Name in keyof Profile]: Reader<Profile[Name]> } = {
  firstName: nullable(text({ max: 100 }), ''),
  lastName: nullable(text({ max: 100 }), ''),
  gender: nullable(oneOf('', 'female', 'male', 'non_binary', 'other'), ''),
  dateOfBirth: nullable(day, null),
  country: nullable(text({ max: 100 }), ''),
  unitSystem: nullable(oneOf('metric', 'imperial'), 'metric'),
  weightKg: nullable(number({ min: 1, max: 1000 }), null),
  heightCm: nullable(number({ min: 1, max: 300 }), null),
  bodyFatPercent: nullable(number({ min: 0, max: 100 }), null),
  activityLevel: nullable(oneOf('', 'sedentary', 'light', 'moderate', 'very_active'), ''),
  fitnessGoal: nullable(oneOf('', ...FITNESS_GOALS), ''),
  primarySport: nullable((value, name) => {
    // Several sports are kept as one text with commas, each checked and none twice. An empty text
    // is returned as it is, because splitting it would give one sport without a name, which the
    // list refuses.
    const sports = text()(value, name);
    return sports && readSports(sports.split(','), name).join(',');
  }, ''),
  experienceLevel: nullable(oneOf('', 'beginner', 'intermediate', 'advanced', 'elite'), ''),
  trainingDaysPerWeek: nullable(number({ min: 1, max: 7, whole: true }), null),
  defaultWorkoutRestSec: nullable(number({ min: 0, max: 3600, whole: true }), 60),
  nutritionTracking: flag,
  readinessModulation: flag,
  shareAchievements: flag,
  isPrivate: flag,
  navigationTabs: nullable(distinct(listOf(oneOf(...NAV_TABS), { min: 1, max: 4 })), null),
  navLayout: nullable(distinct(listOf(oneOf(...NAV_KEYS))), null),
  homePanels: nullable(record({ order: listOf(text()), hidden: listOf(text()) }), null),
};
/**
 * Finishing the onboarding is a request and not a profile field, so it is read here but kept out
 * of PROFILE.
 */
const readChanges = changes({ ...PROFILE, completeOnboarding: flag });

function profileRecord(data: Data, person: Person) {
  // Whatever is not taken out here goes to the client, so a new internal field of Person has to be
  // named here too.
  const { passwordHash, isDemoAccount, ...profile } = person;
  return { ...profile, ...followCounts(data, person) };
}

/**
 * Without this, requests made while the account was private would go on waiting after it has
 * become public.
 */
function acceptWaitingRequests(data: Data, person: Person): void {
  const table = data.table(follows);
  for (const request of table.filter((follow) => follow.followedId === person.id && !follow.accepted)) {
    acceptRequest(data, person, request);
  }
}

const avatarDirIn = (uploadDir: string) => join(uploadDir, 'avatars');

/** Earlier versions kept them as they came. */
async function cleanAvatars(avatarDir: string): Promise<void> {
  // No folder yet means nothing to clean.
  for (const name of await readdir(avatarDir).catch(() => [])) {
    const bytes = await readFile(join(avatarDir, name));
    const type = pictureType(bytes);
    // Written back under the same name, so stored avatar addresses stay valid. A file that is not
    // recognised as a picture is left as it is.
    if (type) await writeFile(join(avatarDir, name), withoutPlace(bytes, type));
  }
}

export const area: Area = {
  demo: ({ uploadDir }) => cleanAvatars(avatarDirIn(uploadDir)),

  routes(app, { data, uploadDir }) {
    const all = data.table(people);
    const avatarDir = avatarDirIn(uploadDir);

    const setAvatar = async (person: Person, avatarUrl: string | null) => {
      // Read before the update, which replaces it.
      const former = person.avatarUrl;
      all.update(person.id, { avatarUrl });
      // Comes after the update, so a failed deletion leaves a spare file and not a person whose
      // picture is gone. With force, a file that is already missing is no error.
      if (former?.startsWith(AVATAR_PATH)) await rm(join(avatarDir, basename(former)), { force: true });
    };

    app.get('/api/me/', (request) => profileRecord(data, request.viewer));

    app.patch('/api/me/', (request) => {
      // A field that was not sent stays undefined, which the checks below tell apart from null and
      // false.
      const { completeOnboarding, ...profile } = readChanges(inCamelCase(request.body));
      // Tabs that are chosen without an order of their own get the usual one, not that of the former tabs.
      if (profile.navigationTabs !== undefined) profile.navLayout ??= null;
      const person = all.update(request.viewer.id, profile);
      // Only true has an effect; false does not reopen the onboarding.
      if (completeOnboarding) all.update(person.id, { onboardingCompleted: true });
      // Runs after the update and before the answer, so the counts sent back already include the
      // new followers.
      if (profile.isPrivate === false) acceptWaitingRequests(data, person);
      return profileRecord(data, person);
    });

    app.post('/api/me/avatar/', async (request) => {
      const file = await request.file({ limits: { fileSize: MAX_AVATAR_BYTES } });
      const bytes = await file?.toBuffer();
      // The type comes from the content, not from the name or type the client declares, and also
      // becomes the file's extension. A file in another form field is treated like none.
      const type = bytes && file?.fieldname === 'avatar' ? pictureType(bytes) : undefined;
      if (!bytes || !type) throw new Refusal(400, 'Choose a JPEG, PNG or WebP picture.');

      // A new name each time: nobody goes on seeing the former picture from a cache.
      const name = `${randomUUID()}.${type}`;
      await mkdir(avatarDir, { recursive: true });
      // The file is in place before the person points to it, so the address never leads nowhere in
      // between.
      await writeFile(join(avatarDir, name), withoutPlace(bytes, type));
      await setAvatar(request.viewer, AVATAR_PATH + name);
      return { avatarUrl: AVATAR_PATH + name };
    });

    app.delete('/api/me/avatar/', async (request, reply) => {
      await setAvatar(request.viewer, null);
      return reply.code(204).send();
    });
  },
};
