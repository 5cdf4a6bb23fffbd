import { playPhone } from './demoPhone';
import type { OpenHealthConnect } from './types';

export const openHealthConnect: OpenHealthConnect = async (stage) => playPhone(stage);
