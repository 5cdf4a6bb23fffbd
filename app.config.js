const { existsSync } = require('node:fs');

/** Makes pushes arrive. It belongs to whoever owns the Firebase project, and a build without it starts all the same. */
const GOOGLE_SERVICES = './google-services.json';

/** What app.json can't say, since it depends on where and for whom the app is built. */
module.exports = ({ config }) => ({
  ...config,
  android: { ...config.android, ...(existsSync(GOOGLE_SERVICES) && { googleServicesFile: GOOGLE_SERVICES }) },
  plugins: [
    ...config.plugins,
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
