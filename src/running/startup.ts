import { registerViewerCache } from '@/core/session/viewerCaches';

import { keptRunForm, keptWizard } from './keptForms';
import './unsaved/saveLater';

registerViewerCache(keptRunForm.forget);
registerViewerCache(keptWizard.forget);
