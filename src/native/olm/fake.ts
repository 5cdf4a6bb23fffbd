// Takes the facility's place in all unit tests: the same engine, which forgets everything with the secrets of the device.
import { randomBytes } from '../random';
import { secureStore } from '../secureStore/fake';
import { argon2id } from './argon2id';
import { createOlm } from './engine';
import { createMemoryStep } from './memoryStep';
import type { DerivePassphraseKey } from './types';

export const olm = createOlm({ step: createMemoryStep(new Map()), secrets: secureStore, random: randomBytes });

export const deriveRecoveryPassphraseKey: DerivePassphraseKey = async (password, salt) => argon2id(password, salt);
