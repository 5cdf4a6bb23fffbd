/*
 * Types a clip player as a component whose ref gives play, pause and seek.
 */
import type { ComponentType, Ref } from 'react';

import type { ClipPlayerHandle, ClipPlayerProps } from './types';

export type ClipPlayer = ComponentType<ClipPlayerProps & { ref?: Ref<ClipPlayerHandle> }>;
