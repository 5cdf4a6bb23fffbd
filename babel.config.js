module.exports = (api) => {
  const web = api.caller((caller) => caller?.platform === 'web');
  const test = api.env('test');
  const isBuilt = api.caller((caller) => caller?.isDev === false);
  const plugins = [];
  if (web && isBuilt) plugins.push(require.resolve('./scripts/build/directImports.js'));
  // Leaves the phone's copy of each worklet out of the browser's bundle.
  if (web && !test) plugins.push(['react-native-worklets/plugin', { omitNativeOnlyData: true }]);
  // Jest runs CommonJS, where import() has to become a require.
  if (test) plugins.push('@babel/plugin-transform-dynamic-import');
  return { presets: [['babel-preset-expo', { worklets: !web || test }]], plugins };
};
