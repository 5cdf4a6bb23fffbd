// What messages need of a browser, for tests to call from the page.
import { keyValue } from '../../src/native/keyValue';
import { olm } from '../../src/native/olm';

declare global {
  interface Window {
    keyValue: typeof keyValue;
    olm: typeof olm;
  }
}

Object.assign(window, { keyValue, olm });
