// What messages need of a browser, for tests to call from the page.
import { messageE2eeCoordinator } from '../../src/e2ee/coordinator';
import { keyValue } from '../../src/native/keyValue';
import { olm } from '../../src/native/olm';

declare global {
  interface Window {
    keyValue: typeof keyValue;
    olm: typeof olm;
    messageE2eeCoordinator: typeof messageE2eeCoordinator;
  }
}

Object.assign(window, { keyValue, olm, messageE2eeCoordinator });
