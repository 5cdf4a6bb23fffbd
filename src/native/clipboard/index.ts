import { type TurboModule, TurboModuleRegistry } from 'react-native';

import type { CopyText } from './types';

interface Clipboard extends TurboModule {
  setString(text: string): void;
}

export const copyText = (async (text) => {
  // React Native still brings it along, without a function of its own for it.
  const clipboard = TurboModuleRegistry.get<Clipboard>('Clipboard');
  if (!clipboard) throw new Error('This build of the app has no clipboard.');
  clipboard.setString(text);
}) satisfies CopyText;
