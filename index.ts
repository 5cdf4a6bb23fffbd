// First of all, and in a file of its own: see scripts/build/opening.mjs.
import '@/shell/router/opening';
import '@/shell/router';

// Parts of the first file, so that nobody waits for them.
import './src/background';
import './src/routes/_layout';
import './src/routes/index';
