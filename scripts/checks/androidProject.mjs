import { cp, mkdir, readdir, readFile, rm, symlink } from 'node:fs/promises';
import { createRequire } from 'node:module';
import path from 'node:path';

import { root, runQuietly, tools } from '../processes.mjs';

const require = createRequire(import.meta.url);
const { AndroidConfig } = require('expo/config-plugins');
const { getConfig } = require('expo/config');
const project = path.join(root, 'build/android-project');

/** What phones ask for before they let the app do its work, and what they must not be asked for. */
const permissions = {
  needed: [
    'ACCESS_FINE_LOCATION',
    'CAMERA',
    'FOREGROUND_SERVICE_DATA_SYNC',
    'FOREGROUND_SERVICE_LOCATION',
    'POST_NOTIFICATIONS',
    'RECORD_AUDIO',
    'health.READ_EXERCISE',
    'health.READ_EXERCISE_ROUTES',
  ],
  unwanted: ['ACCESS_BACKGROUND_LOCATION', 'READ_CONTACTS', 'SYSTEM_ALERT_WINDOW'],
};

/** Generates the Android project aside, as `expo run:android` does it in place, and reads what a phone would read. */
export async function checkAndroidProject() {
  const { code, output } = await generate('https://api.kavel.test');
  if (code !== 0) return { passed: 0, failed: 1, output };
  const secure = await readProject();
  await generate('');
  const local = await readProject();
  const wrong = [...findFaults(secure), ...(local.isClearTextAllowed ? [] : ["The local service can't be reached."])];
  return { passed: wrong.length ? 0 : 1, failed: wrong.length ? 1 : 0, output: wrong.join('\n') };
}

async function generate(apiUrl) {
  await rm(project, { recursive: true, force: true });
  await mkdir(project, { recursive: true });
  for (const source of ['app.json', 'app.config.js', 'package.json', 'assets']) {
    await cp(path.join(root, source), path.join(project, source), { recursive: true });
  }
  await symlink(path.join(root, 'node_modules'), path.join(project, 'node_modules'));
  return runQuietly(process.execPath, [tools.expo, 'prebuild', project, '--platform', 'android', '--no-install'], {
    env: { CI: '1', EXPO_NO_TELEMETRY: '1', EXPO_PUBLIC_API_URL: apiUrl },
  });
}

async function readProject() {
  const { manifest } = await AndroidConfig.Manifest.readAndroidManifestAsync(
    path.join(project, 'android/app/src/main/AndroidManifest.xml'),
  );
  const properties = AndroidConfig.Properties.parsePropertiesFile(
    await readFile(path.join(project, 'android/gradle.properties'), 'utf8'),
  );
  const [application] = manifest.application;
  const named = (entries = []) => entries.map(({ $ }) => $['android:name']);
  const { expo } = JSON.parse(await readFile(path.join(project, 'package.json'), 'utf8'));
  const sounds = await readdir(path.join(project, 'android/app/src/main/res/raw')).catch(() => []);
  return {
    sounds,
    compiled: expo?.autolinking?.android?.buildFromSource ?? [],
    asked: manifest['uses-permission']
      .filter(({ $ }) => $['tools:node'] !== 'remove')
      .map(({ $ }) => $['android:name']),
    services: Object.fromEntries(
      application.service.map(({ $ }) => [$['android:name'], $['android:foregroundServiceType']]),
    ),
    seenApps: manifest.queries.flatMap((query) => named(query.package)),
    policyPages: application.activity
      .filter((screen) => JSON.stringify(screen).includes('ACTION_SHOW_PERMISSIONS_RATIONALE'))
      .flatMap((screen) => screen['meta-data'] ?? [])
      .map(({ $ }) => $['android:value']),
    schemes: AndroidConfig.Scheme.getSchemesFromManifest({ manifest }),
    isClearTextAllowed: application.$['android:usesCleartextTraffic'] === 'true',
    // With another one, a build under development takes the computer that brings its code for the service.
    hasNoPage: getConfig(project).exp.extra.router.origin === false,
    minSdk: Number(properties.find(({ key }) => key === 'android.minSdkVersion')?.value),
  };
}

function findFaults(project) {
  const { sounds, compiled, asked, services, seenApps, policyPages, schemes } = project;
  const { isClearTextAllowed, hasNoPage, minSdk } = project;
  const has = (name) => asked.includes(`android.permission.${name}`);
  return [
    ...permissions.needed.filter((name) => !has(name)).map((name) => `The permission ${name} is missing.`),
    ...permissions.unwanted.filter(has).map((name) => `Nothing needs the permission ${name}.`),
    services['app.notifee.core.ForegroundService'] !== 'dataSync' && 'Uploads have no service for the background.',
    !seenApps.includes('com.instagram.android') && "Instagram can't be found.",
    String(policyPages) !== 'https://api.kavel.test/privacy' && "Health Connect doesn't lead to the privacy policy.",
    !sounds.includes('message_poke.wav') && 'Messages have no sound of their own.',
    !compiled.includes('expo-speech') && 'Spoken cues end with the window: see scripts/setup/mendLibraries.mjs.',
    !schemes.includes('kavel') && 'No link opens the app.',
    !hasNoPage && "The local service can't be reached while the app is developed.",
    isClearTextAllowed && 'The app would also speak to servers in the clear.',
    !(minSdk >= 26) && `Health Connect needs Android 8 (26), not ${minSdk}.`,
  ].filter(Boolean);
}
