/*
 * Starts loading the figure font and the icon font as soon as the module is imported, and
 * re-renders the components that use one once it has arrived. Each font keeps its own flag and
 * listeners. Until the figure font is there, or for good when loading fails, text falls back to a
 * bold device font.
 */
import figureFont from '@expo-google-fonts/barlow-semi-condensed/600SemiBold/BarlowSemiCondensed_600SemiBold.ttf';
import iconFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf';
import { loadAsync } from 'expo-font';
import { useSyncExternalStore } from 'react';
import type { TextStyle } from 'react-native';

import { type, type TypeName } from '../theme';
import { iconFamily } from './iconFamily';
import type { UseIconFace, UseTypeStyles } from './typeface.types';

/** Begins to load a font and gives a hook that tells whether it is there. */
function loadFace(family: string, source: number | string) {
  let isThere = false;
  const listeners = new Set<() => void>();
  loadAsync({ [family]: source }).then(
    () => {
      isThere = true;
      for (const listener of listeners) listener();
    },
    (error: unknown) => console.warn(`[fonts] ${family} is missing`, error),
  );
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };
  // React reads the flag again after it has subscribed, so a font that arrives in between isn't
  // missed.
  return () => useSyncExternalStore(subscribe, () => isThere);
}

const useFigureFace = loadFace('BarlowSemiCondensed', figureFont);

/**
 * Built once, so that renders share the same objects.
 */
const standIns = Object.fromEntries(
  Object.entries(type).map(([name, style]) => [
    name,
    'fontFamily' in style ? { ...style, fontFamily: undefined, fontWeight: '700' } : style,
  ]),
) as Record<TypeName, TextStyle>;

export const useTypeStyles: UseTypeStyles = () => (useFigureFace() ? type : standIns);

export const useIconFace: UseIconFace = loadFace(iconFamily, iconFont);
