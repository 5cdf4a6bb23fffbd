// Plays the native halves of the libraries, as far as screens ask for them. What a library brings for tests comes first.
const react = () => require('react');
const views = (...names) => Object.fromEntries(names.map((name) => [name, require('react-native').View]));
const subscription = () => ({ remove() {} });

const native = require('react-native/Libraries/BatchedBridge/NativeModules').default;
native.SourceCode = { getConstants: () => ({ scriptURL: 'http://127.0.0.1:8081/index.bundle?platform=android' }) };
// Every build has them.
for (const name of ['NotifeeApiModule', 'VideoTrim', 'RNShare', 'NitroModules']) native[name] = {};

require('react-native').UIManager.getViewManagerConfig = () => ({});

// The database's stand-in needs more of it than the phone has.
globalThis.TextDecoder = require('node:util').TextDecoder;
// React Native's own, which is older than Node's.
const { AbortController, AbortSignal } = require('abort-controller/dist/abort-controller');
Object.assign(globalThis, { AbortController, AbortSignal });

require('react-native-gesture-handler/jestSetup');
require('@shopify/flash-list/jestSetup');
jest.mock('@react-native-community/netinfo', () => require('@react-native-community/netinfo/jest/netinfo-mock.js'));
jest.mock('react-native-worklets', () => require('react-native-worklets/lib/module/mock'));
jest.mock('react-native-reanimated', () => require('react-native-reanimated/mock'));
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);
jest.mock('react-native-notify-kit', () => {
  const kit = require('react-native-notify-kit/jest-mock');
  kit.default.getInitialNotification = async () => null;
  return kit;
});

jest.mock('expo-notifications', () => ({
  setNotificationHandler() {},
  getDevicePushTokenAsync: async () => ({ data: 'token' }),
  unregisterForNotificationsAsync: async () => {},
  addPushTokenListener: subscription,
  addNotificationReceivedListener: subscription,
  addNotificationResponseReceivedListener: subscription,
  registerTaskAsync: async () => null,
  getLastNotificationResponse: () => null,
  clearLastNotificationResponse() {},
}));
jest.mock('expo-localization', () => ({ getCalendars: () => [{ uses24hourClock: false }] }));
jest.mock('expo-crypto', () => {
  const { webcrypto } = require('node:crypto');
  return {
    ...jest.requireActual('expo-crypto'),
    getRandomValues: (bytes) => webcrypto.getRandomValues(bytes),
    randomUUID: () => webcrypto.randomUUID(),
  };
});
// The library's own half refuses names and values that the phone can't keep.
jest.mock('expo-secure-store/build/ExpoSecureStore', () => {
  const kept = new Map();
  return {
    getValueWithKeyAsync: async (name) => kept.get(name) ?? null,
    setValueWithKeyAsync: async (value, name) => void kept.set(name, value),
    deleteValueWithKeyAsync: async (name) => void kept.delete(name),
  };
});
jest.mock('expo-sqlite', () => ({
  async openDatabaseAsync(file) {
    const { readFileSync } = require('node:fs');
    const { openEngine } = require('@/native/sqlite/engine');
    const program = readFileSync(require.resolve('@journeyapps/wa-sqlite/dist/wa-sqlite.wasm'));
    const execute = await openEngine(program.buffer, file);
    return { runAsync: execute, getAllAsync: execute, execAsync: (batch) => execute(batch) };
  },
}));
jest.mock('react-native-quick-crypto', () => ({
  argon2(_, { message, nonce }, done) {
    done(null, require('@/native/olm/argon2id').argon2id(message, nonce));
  },
}));
const allowed = () => Promise.resolve({ granted: true, canAskAgain: true });
jest.mock('expo-camera', () => ({
  ...views('CameraView'),
  Camera: {
    getCameraPermissionsAsync: allowed,
    requestCameraPermissionsAsync: allowed,
    requestMicrophonePermissionsAsync: allowed,
  },
}));
jest.mock('expo-location', () => ({
  Accuracy: {},
  getForegroundPermissionsAsync: allowed,
  requestForegroundPermissionsAsync: allowed,
  getLastKnownPositionAsync: async () => ({ coords: { latitude: 41.92, longitude: -87.63 }, timestamp: Date.now() }),
  watchPositionAsync: async () => subscription(),
  isBackgroundLocationAvailableAsync: async () => true,
}));
jest.mock('expo-video', () => {
  const player = () => ({ play() {}, pause() {}, addListener: subscription, removeListener() {}, release() {} });
  return { ...views('VideoView'), useVideoPlayer: () => react().useState(player)[0], createVideoPlayer: player };
});
jest.mock('expo-audio', () => ({
  AudioModule: { AudioRecorder: class {} },
  AudioQuality: {},
  IOSOutputFormat: {},
  setAudioModeAsync: async () => {},
  requestRecordingPermissionsAsync: async () => ({ granted: false }),
  createAudioPlayer: () => ({ addListener: subscription }),
}));
jest.mock('@maplibre/maplibre-react-native', () =>
  views('Camera', 'GeoJSONSource', 'Layer', 'Map', 'Marker', 'UserLocation'),
);
