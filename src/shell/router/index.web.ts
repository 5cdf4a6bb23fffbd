// Before any file that has styles.
import './compileWhenUsed';
import '@expo/metro-runtime';

import { registerRootComponent } from 'expo';
import { renderRootComponent } from 'expo-router/build/renderRootComponent';

import { untilChecked } from '@/core/session/untilChecked';

import { startTasks } from '../registry';
import { BrowserApp } from './BrowserApp';
import { loadSections } from './loadSections';

// What expo-router/entry does, with a way of our own to load the screens. The router's own function would leave pauses while
// it draws the first time, and sets up what shows a developer's mistakes.
const draw = __DEV__ ? renderRootComponent : registerRootComponent;
// Drawn before it is known whose account they show, the screens would be drawn again, and the answer would wait behind that.
void untilChecked().then(() => draw(BrowserApp));
startTasks.add(() => void loadSections());
