const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm', 'woff2');

// The browser's build brings a small table and font of the icons that the app uses, see scripts/build/icons.mjs.
const icons = process.env.ICON_SUBSET;
if (icons) {
  const smaller = {
    'glyphmaps/MaterialCommunityIcons.json': { type: 'sourceFile', filePath: path.join(icons, 'icons.js') },
    'Fonts/MaterialCommunityIcons.ttf': { type: 'assetFiles', filePaths: [path.join(icons, 'icons.woff2')] },
  };
  // The router asks for React Native as a whole, whose lists are large, and the app's own are others. The router's headers,
  // bars and links are large too, and no screen shows them.
  const unused = new RegExp(
    [
      '/react-native-web/.*/(exports/|components/Animated)(FlatList|SectionList|VirtualizedList)',
      '/expo-router/build/layouts/stack-utils/toolbar(/StackToolbar)?',
      '/expo-router/build/link/Link',
      '/expo-router/build/native-tabs/NativeTabTrigger',
      '/expo-router/build/react-navigation/bottom-tabs/views/BottomTabItem',
      '/expo-router/build/react-navigation/elements/Header/Header(BackButton)?',
      '/expo-router/build/views/(Sitemap|Unmatched)',
    ]
      .join('$|')
      .concat('$'),
  );
  config.resolver.resolveRequest = (context, name, platform) => {
    if (platform !== 'web') return context.resolveRequest(context, name, platform);
    const file = name.startsWith('.') ? path.resolve(context.originModulePath, '..', name) : `/${name}`;
    if (unused.test(file)) return { type: 'empty' };
    const found = Object.keys(smaller).find((ending) => name.endsWith(ending));
    return found ? smaller[found] : context.resolveRequest(context, name, platform);
  };
}
module.exports = config;
