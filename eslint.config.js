const { readdirSync } = require('node:fs');
const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

const noCircles = require('./scripts/lint/noCircles');

/** From the lowest to the highest: each may use those before it, so that no two need each other. */
const subsystems = [
  'e2ee',
  'exercises',
  'health',
  'nutrition',
  'running',
  'coaching',
  'workouts',
  'social',
  'exercisePlayer',
  'home',
  'messaging',
  'account',
];
const others = ['routes', 'shell', 'core', 'native', 'testing'];
for (const { name } of readdirSync(`${__dirname}/src`, { withFileTypes: true }).filter((entry) =>
  entry.isDirectory(),
)) {
  if (![...subsystems, ...others].includes(name)) throw new Error(`eslint.config.js: where does src/${name} stand?`);
}
const oneWay = subsystems.slice(0, -1).map((name, index) => ({
  target: `./src/${name}`,
  from: subsystems.slice(index + 1).map((higher) => `./src/${higher}`),
  message: `${name}/ stands below it, see eslint.config.js. Let the higher one register itself, as the feed does in running/sharing.ts, or move down what both need.`,
}));

/** Imports go one way: routes → subsystems → shell → core → native. */
const layers = [
  {
    target: './src/native',
    from: './src',
    except: ['./native', './testing'],
    message: 'native/ only knows the platform. Let the caller pass in what is needed here.',
  },
  {
    target: './src/core',
    from: './src',
    except: ['./core', './native', './testing'],
    message: 'core/ stands below the shell and the subsystems. Let them register themselves with core/ instead.',
  },
  {
    target: './src/shell',
    from: './src',
    except: ['./shell', './core', './native', './startup.ts', './testing'],
    message: 'The shell knows no subsystem. Let the subsystem join through shell/registry.ts in its startup.tsx.',
  },
  {
    target: subsystems.map((name) => `./src/${name}`),
    from: './src/routes',
    message: 'Routes name screens, never the other way round. Go to a screen by its path: router.push("/workouts").',
  },
  ...subsystems.map((name) => ({
    target: `./src/${name}`,
    from: subsystems.filter((other) => other !== name).map((other) => `./src/${other}/**/screens/**`),
    message: "Another subsystem's screen is reached by its path. What both need becomes a widget or part of a store.",
  })),
];
/** Holds for everything but tests, which may speak to the real service. */
const noService = {
  target: './src',
  from: ['./service', './journeys', './scripts'],
  message: 'The app is built without the service and the tests. It speaks to the service through core/api/client.ts.',
};
const testing = {
  target: './src',
  from: './src/testing',
  message: 'Only tests use src/testing: the app is built without it.',
};
const startup = {
  target: './src',
  from: './src/startup.ts',
  message:
    'Only the start of the app imports startup.ts, after the first paint; otherwise the first screen loads everything.',
};

/** What looks or behaves wrong when it is taken as it comes, and what to take instead. */
const instead = (name, importNames, message) => ({ name, importNames, message });
const storeMakers = [
  instead(
    'zustand',
    ['create', 'createStore'],
    'Make stores with createAccountStore (emptied when the viewer changes) or createDeviceStore (says why it stays).',
  ),
];
const wrongPieces = [
  instead('react-native', ['Alert'], 'It shows nothing in the browser. Use appAlert of shell/dialog/appAlert.ts.'),
  instead('react-native', ['Button'], 'It has the look of the platform. Use Button of shell/widgets.'),
  instead(
    'react-native',
    ['InteractionManager'],
    "It doesn't wait for animations any more. Use runWhenIdle of native/idle.",
  ),
  instead(
    'react-native',
    ['LayoutAnimation'],
    'It moves nothing in the browser. Use layout and entering of reanimated.',
  ),
  instead('react-native', ['Text'], 'It has neither our type styles nor our colours. Use AppText of shell/widgets.'),
  instead('react-native', ['Vibration'], 'Use the functions of shell/haptics.ts, which never fail.'),
];
const platformOnly = [
  instead(
    'react-native',
    ['Platform'],
    "Callers don't ask which platform they are on: make a pair thing.tsx, thing.web.tsx.",
  ),
  ...[
    '@react-native-community/netinfo',
    'expo-crypto',
    'expo-file-system',
    'expo-haptics',
    'expo-keep-awake',
    'expo-location',
    'expo-navigation-bar',
    'expo-secure-store',
    'expo-sqlite',
    'expo-task-manager',
    'react-native-health-connect',
  ].map((name) => ({ name, message: 'Use the facility in src/native/ that wraps it: it also works in the browser.' })),
];
const noClient = [
  instead(
    '@/core/api/client',
    ['client'],
    'Screens and widgets speak to the server through an action of their store, which knows whose answer it is.',
  ),
];
const patterns = [
  {
    group: ['@react-navigation/*'],
    message: 'The router carries its own copy: import from expo-router or expo-router/react-navigation.',
  },
];
const bareColours = {
  selector: 'Literal[value=/^(#([0-9a-f]{3,4}){1,2}|(rgb|hsl)a?\\(.*)$/i]',
  message: 'Colours have names in shell/theme.ts, so that a screen can be read and the look changed in one place.',
};
/** What browsers and Node have, and the phone's engine lacks: there it ends the app. */
const missingOnPhones = [
  {
    selector: "MemberExpression[property.name='toSorted']",
    message: "The phone's engine has no toSorted: write [...list].sort(…).",
  },
  {
    selector: 'MemberExpression[object.name=/^(Object|Map)$/][property.name="groupBy"]',
    message: "The phone's engine has no groupBy: fill a Map in a loop.",
  },
  {
    selector: "MemberExpression[object.name='Array'][property.name='fromAsync']",
    message: "The phone's engine has no Array.fromAsync: collect the values with for await.",
  },
  {
    selector:
      'MemberExpression[property.name=/^(map|filter|take|drop|flatMap|reduce|toArray|forEach|some|every|find)$/]' +
      '[object.callee.property.name=/^(values|keys|entries|matchAll)$/][object.callee.object.name!="Object"]',
    message: "The phone's engine has no such functions on iterators: make a list first, [...map.values()].map(…).",
  },
  {
    selector:
      "MemberExpression[object.name='Intl'][property.name!=/^(Collator|DateTimeFormat|NumberFormat|getCanonicalLocales)$/]",
    message: "The phone's engine has only Collator, DateTimeFormat, NumberFormat and getCanonicalLocales of Intl.",
  },
];
/** A browser reads out what has such a role, a phone doesn't. */
const silentOnPhones = [
  {
    selector:
      'JSXOpeningElement:has(> JSXAttribute[name.name="role"][value.value=/^(alert|status)$/])' +
      ':not(:has(> JSXAttribute[name.name="accessibilityLiveRegion"]))',
    message: 'A phone only reads it out with accessibilityLiveRegion: "assertive" for an alert, "polite" for a status.',
  },
  {
    selector: 'JSXAttribute[name.name="aria-live"]',
    message: "A phone's texts don't know aria-live: write accessibilityLiveRegion.",
  },
];
const restrict = (...paths) => ({ 'no-restricted-imports': ['error', { paths: paths.flat(), patterns }] });

const ownFormats = [
  'CallExpression[callee.property.name=/^toLocale(Date|Time)?String$/]',
  'MemberExpression[object.name="Intl"][property.name=/Format$/]',
].map((selector) => ({
  selector,
  message:
    'Days, times and figures are written by core/format.ts, so that they look the same on every screen and phone.',
}));

module.exports = defineConfig([
  expo,
  { ignores: ['android/', 'build/', 'data/', 'dist/', '**/.expo/', 'service/demo/media/'] },
  { linterOptions: { reportUnusedDisableDirectives: 'error' } },
  {
    files: ['**/*.{ts,tsx}'],
    plugins: { kavel: { rules: { 'no-circles': noCircles } } },
    rules: {
      '@typescript-eslint/no-explicit-any': 'error',
      // The compiler checks it.
      'import/namespace': 'off',
      'react/no-unescaped-entities': 'off',
      'kavel/no-circles': 'error',
      'import/no-restricted-paths': ['error', { zones: [...layers, ...oneWay, noService, testing, startup] }],
    },
  },
  { files: ['src/**'], rules: restrict(storeMakers, wrongPieces, platformOnly) },
  {
    files: ['src/**/*.tsx', 'src/**/use[A-Z]*.ts'],
    ignores: ['**/*.test.*', 'src/testing/**'],
    rules: restrict(storeMakers, wrongPieces, platformOnly, noClient),
  },
  { files: ['src/shell/widgets/**', 'src/shell/dialog/**'], rules: restrict(storeMakers, platformOnly) },
  { files: ['src/native/**'], rules: restrict(storeMakers) },
  { files: ['src/core/accountStore.ts', 'src/core/deviceStore.ts'], rules: restrict(wrongPieces, platformOnly) },
  {
    files: ['**/*.test.{ts,tsx}', 'src/testing/**'],
    rules: {
      'import/no-restricted-paths': ['error', { zones: [...layers, startup] }],
      // A test's component may hand out what a hook gives.
      'react-hooks/globals': 'off',
      // `useService` belongs to a whole test file.
      'react-hooks/rules-of-hooks': 'off',
    },
  },
  {
    files: ['src/shell/root/useAppStart.ts'],
    rules: { 'import/no-restricted-paths': ['error', { zones: [...layers, ...oneWay, noService, testing] }] },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/shell/theme.ts', '**/*.test.*'],
    rules: { 'no-restricted-syntax': ['error', bareColours, ...missingOnPhones, ...silentOnPhones, ...ownFormats] },
  },
  { files: ['src/**/*.web.{ts,tsx}'], rules: { 'no-restricted-syntax': ['error', bareColours, ...ownFormats] } },
  { files: ['src/core/format.ts'], rules: { 'no-restricted-syntax': ['error', bareColours, ...missingOnPhones] } },
  { files: ['phone/*.js'], languageOptions: { globals: { jest: 'readonly', __dirname: 'readonly' } } },
  // Only `var` declares what is found on `globalThis`.
  { files: ['phone/*.ts'], rules: { 'no-var': 'off' } },
  {
    files: ['scripts/**', 'service/**', '*.{js,mjs}'],
    languageOptions: { globals: { Buffer: 'readonly', __dirname: 'readonly' } },
    // That rule is about code that runs on the phone.
    rules: { 'expo/no-dynamic-env-var': 'off' },
  },
]);
