// npm runs this whenever it has installed the packages.
import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { root } from '../processes.mjs';

/**
 * Faults of libraries that only a change of their source ends. For the phone's build to compile that source, package.json
 * names the library below `buildFromSource`.
 */
const mends = [
  {
    // Its voice ended with the app's window, which Android makes anew for a larger text, and never came back.
    file: 'node_modules/expo-speech/android/src/main/java/expo/modules/speech/SpeechModule.kt',
    wrong: 'OnActivityDestroys {',
    right: 'OnDestroy {',
  },
];

for (const { file, wrong, right } of mends) {
  const place = path.join(root, file);
  const source = readFileSync(place, 'utf8');
  if (source.includes(right)) continue;
  if (!source.includes(wrong)) throw new Error(`See whether mendLibraries.mjs is still needed: ${file} has changed.`);
  // As a new file: several projects may share the old one.
  writeFileSync(`${place}.new`, source.replace(wrong, right));
  renameSync(`${place}.new`, place);
}
