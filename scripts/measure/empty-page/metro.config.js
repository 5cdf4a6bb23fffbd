const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const app = require('../../../metro.config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts = app.resolver.assetExts;
config.resolver.resolveRequest = app.resolver.resolveRequest;
// The packages and the icons lie in the repository's own folders.
config.watchFolders = ['node_modules', 'build/icons'].map((folder) => path.resolve(__dirname, '../../..', folder));
module.exports = config;
