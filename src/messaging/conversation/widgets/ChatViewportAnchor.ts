import type { ComponentType } from 'react';
import { View, type ViewProps } from 'react-native';

import { nativeViews } from '@/native/nativeViews';

const MODULE = 'AndroidChatViewport';
const VIEW = 'ChatViewportAnchorView';

function hasNativeView(): boolean {
  try {
    return Boolean(nativeViews.getViewConfig(MODULE, VIEW));
  } catch {
    return false;
  }
}

/** Holds the list of messages. On the phone it keeps the newest ones in sight while the keyboard comes up. */
export const ChatViewportAnchor: ComponentType<Pick<ViewProps, 'style' | 'children'>> = hasNativeView()
  ? nativeViews.getView(MODULE, VIEW)
  : View;
