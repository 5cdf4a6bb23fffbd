/*
 * Importing this file registers BackToRun with the shell and loads saveLater for its effects.
 */
import { companions } from '@/shell/registry';

import { BackToRun } from './tracking/BackToRun';
import './unsaved/saveLater';

companions.add(BackToRun);
