/*
 * Registers the browser's view on import, under the names that controls.ts looks up.
 */
import { registerBrowserView } from '@/native/nativeViews/browserViews';

import { BrowserControlsView } from './BrowserControlsView';
import { CONTROLS_MODULE, NATIVE_CONTROLS_VIEW_NAME } from './names';

registerBrowserView(CONTROLS_MODULE, NATIVE_CONTROLS_VIEW_NAME, BrowserControlsView);
