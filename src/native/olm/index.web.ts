import { randomBytes } from '../random';
import { secureStore } from '../secureStore';
import { browserStep } from './browserStep';
import { createOlm } from './engine';

export { deriveRecoveryPassphraseKey } from './derivePassphraseKey';

export const olm = createOlm({ step: browserStep, secrets: secureStore, random: randomBytes });
