import '@expo/metro-runtime';

import { renderRootComponent } from 'expo-router/build/renderRootComponent';

import { untilChecked } from '@/core/session/untilChecked';

import { startTasks } from '../registry';
import { BrowserApp } from './BrowserApp';
import { loadSections } from './loadSections';

// What expo-router/entry does, with a way of our own to load the screens. Drawn before it is known whose account they
// show, they would be drawn again, and the answer would wait behind that.
void untilChecked().then(() => renderRootComponent(BrowserApp));
startTasks.add(() => void loadSections());
