const preset = require('jest-expo/web/jest-preset');

module.exports = {
  preset: 'jest-expo/web',
  testEnvironment: '<rootDir>/jest.environment.js',
  setupFiles: [...preset.setupFiles, '<rootDir>/jest.setup.ts'],
  setupFilesAfterEnv: [...(preset.setupFilesAfterEnv ?? []), '<rootDir>/jest.patience.ts'],
  moduleNameMapper: {
    // What a test machine lacks, or a test wants to set. First of all, since the preset knows the other paths too.
    '^@/native/(files|http|keyValue|localNotifications|olm|pushService|secureStore|sqlite|tabs)$':
      '<rootDir>/src/native/$1/fake',
    ...preset.moduleNameMapper,
    '^@/(.*)$': '<rootDir>/src/$1',
  },
  transform: {
    ...preset.transform,
    '\\.mjs$': preset.transform['\\.[jt]sx?$'],
    '\\.woff2$': 'jest-expo/src/preset/assetFileTransformer.js',
  },
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace('(?!(', '(?!(@journeyapps|@mapbox|@noble|@shopify|content-disposition|pbf|'),
  ),
  // A busy machine must not fail what a quiet one passes.
  testTimeout: 300_000,
  // What is generated there names itself like the app.
  modulePathIgnorePatterns: ['<rootDir>/build/'],
  testPathIgnorePatterns: [
    '/node_modules/',
    '\\.phone\\.test\\.',
    '<rootDir>/phone/',
    '<rootDir>/journeys/',
    '<rootDir>/build/',
    '<rootDir>/data/',
  ],
};
