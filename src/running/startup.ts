import { registerViewerCache } from '@/core/session/viewerCaches';
import { companions } from '@/shell/registry';

import { keptRunForm, keptWizard } from './keptForms';
import { BackToRun } from './tracking/BackToRun';
import './unsaved/saveLater';

registerViewerCache(keptRunForm.forget);
registerViewerCache(keptWizard.forget);
companions.add(BackToRun);
