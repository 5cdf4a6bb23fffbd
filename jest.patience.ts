import { configure } from '@testing-library/dom';

import { isAtWork } from './src/native/atWork';

// `waitFor` gives up after a second by itself, which a busy machine takes for a start.
configure({ asyncUtilTimeout: 60_000 });

// What a test has left the device or the server to do must not reach into the next one.
const pause = setTimeout;
beforeEach(async () => {
  while (isAtWork()) await new Promise((resolve) => pause(resolve, 1));
});
