const { existsSync } = require('node:fs');
const { AndroidConfig, withAndroidManifest, withAppBuildGradle } = require('expo/config-plugins');

/** Makes pushes arrive. It belongs to whoever owns the Firebase project, and a build without it starts all the same. */
const GOOGLE_SERVICES = './google-services.json';

/** Where src/core/api/address.ts has the web site. */
const WEB_SITE = process.env.EXPO_PUBLIC_WEB_URL || process.env.EXPO_PUBLIC_API_URL || 'http://localhost:4000';

/**
 * Health Connect's own dialog has a link to the app's privacy policy. Android hands over the tap without an address, so that
 * the app itself would only open where it was, and the dialog be gone. Google's android-browser-helper has a screen that
 * opens a page named here. It takes the place of what the plugin of react-native-health-connect does.
 */
function withPrivacyPolicy(config) {
  const screen = 'com.google.androidbrowserhelper.trusted.LauncherActivity';
  const named = (name, more) => ({ $: { 'android:name': name, ...more } });
  const declared = withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.activity.push({
      ...named(screen, { 'android:exported': 'true' }),
      'meta-data': [
        named('android.support.customtabs.trusted.DEFAULT_URL', {
          'android:value': `${WEB_SITE.replace(/\/+$/, '')}/privacy`,
        }),
      ],
      'intent-filter': [{ action: [named('androidx.health.ACTION_SHOW_PERMISSIONS_RATIONALE')] }],
    });
    // Since Android 14. Without it no phone gives the app anything to read.
    application['activity-alias'] = [
      ...(application['activity-alias'] ?? []),
      {
        ...named('ViewPermissionUsageActivity', {
          'android:exported': 'true',
          'android:permission': 'android.permission.START_VIEW_PERMISSION_USAGE',
          'android:targetActivity': screen,
        }),
        'intent-filter': [
          {
            action: [named('android.intent.action.VIEW_PERMISSION_USAGE')],
            category: [named('android.intent.category.HEALTH_PERMISSIONS')],
          },
        ],
      },
    ];
    return mod;
  });
  return withAppBuildGradle(declared, (mod) => {
    const [before, after] = mod.modResults.contents.split(/^dependencies \{$/m);
    if (!after) throw new Error('The screen for the privacy policy has no place in build.gradle.');
    const library = 'com.google.androidbrowserhelper:androidbrowserhelper:2.5.0';
    mod.modResults.contents = `${before}dependencies {\n    implementation("${library}")${after}`;
    return mod;
  });
}

/** What app.json can't say, since it depends on where and for whom the app is built. */
module.exports = ({ config }) => ({
  ...config,
  android: { ...config.android, ...(existsSync(GOOGLE_SERVICES) && { googleServicesFile: GOOGLE_SERVICES }) },
  plugins: [
    ...config.plugins,
    withPrivacyPolicy,
    [
      'expo-build-properties',
      {
        android: {
          // What react-native-health-connect asks for.
          minSdkVersion: 26,
          // Android sends nothing in the clear otherwise, not even to the local service, which the app asks without a
          // setting.
          usesCleartextTraffic: !/^https:/i.test(process.env.EXPO_PUBLIC_API_URL ?? ''),
          // Whom the app may see on the phone.
          manifestQueries: { package: ['com.instagram.android'] },
        },
      },
    ],
  ],
});
