import '@expo/metro-runtime';

import { renderRootComponent } from 'expo-router/build/renderRootComponent';

import { startTasks } from '../registry';
import { askFirst } from './askFirst';
import { BrowserApp } from './BrowserApp';
import { loadSections } from './loadSections';

askFirst(location.pathname + location.search);
// What expo-router/entry does, with a way of our own to load the screens.
renderRootComponent(BrowserApp);
startTasks.add(() => void loadSections());
