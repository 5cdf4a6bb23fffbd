// What only the tests themselves use.
globalThis.outside = { fetch };

// Takes away what Node has and the phone's engine (Hermes, as React Native 0.86 brings it) lacks.
const without = (owner, names) => {
  for (const name of names) delete owner[name];
};

without(Array, ['fromAsync']);
without(Array.prototype, ['toSorted']);
without(Object.getPrototypeOf(Uint8Array.prototype), ['toSorted', 'with']);
without(Object, ['groupBy']);
without(Map, ['groupBy']);

const iterator = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
without(iterator, [
  'map',
  'filter',
  'take',
  'drop',
  'flatMap',
  'reduce',
  'toArray',
  'forEach',
  'some',
  'every',
  'find',
]);

const known = ['getCanonicalLocales', 'Collator', 'DateTimeFormat', 'NumberFormat'];
without(
  Intl,
  Object.getOwnPropertyNames(Intl).filter((name) => !known.includes(name)),
);

without(globalThis, ['crypto', 'structuredClone', 'navigator']);
