// Draws the app with the code that a phone runs. Its libraries find no phone here: libraries/ plays the missing halves.
const preset = require('jest-expo/android/jest-preset');
const web = require('jest-expo/web/jest-preset');

module.exports = {
  ...preset,
  rootDir: '..',
  displayName: 'phone',
  testMatch: ['<rootDir>/phone/**/*.test.tsx', '<rootDir>/src/**/*.phone.test.{ts,tsx}'],
  modulePathIgnorePatterns: ['<rootDir>/build/'],
  globalSetup: '<rootDir>/phone/startService.ts',
  globalTeardown: '<rootDir>/phone/stopService.ts',
  setupFiles: [
    '<rootDir>/phone/engine.js',
    ...preset.setupFiles,
    '<rootDir>/phone/libraries.js',
    '<rootDir>/phone/connection.js',
  ],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    '^@/(.*)$': '<rootDir>/src/$1',
  },
  transform: {
    'wa-sqlite': web.transform['\\.[jt]sx?$'],
    '\\.(woff2|wasm)$': 'jest-expo/src/preset/assetFileTransformer.js',
    ...preset.transform,
  },
  transformIgnorePatterns: [
    '/node_modules/react-native-reanimated/plugin/',
    '/node_modules/@react-native/babel-preset/',
  ],
  // Two files take nearly all the time, and each worker prepares the same libraries for itself.
  maxWorkers: 3,
  // The app has no end of its own.
  forceExit: true,
  // A busy machine must not fail what a quiet one passes.
  testTimeout: 300_000,
};
