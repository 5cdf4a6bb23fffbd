import { argon2id } from './argon2id';
import type { PassphraseTask } from './derivePassphraseKey';

onmessage = ({ data }: MessageEvent<PassphraseTask>) => postMessage(argon2id(data.password, data.salt));
