/** The system's own bar below the app. Each setter rejects on devices that lack it. */
export interface SystemNavigationBar {
  setVisibility(visibility: 'visible' | 'hidden'): Promise<void>;
  setPosition(position: 'relative' | 'absolute'): Promise<void>;
  setBehavior(behavior: 'inset-swipe' | 'overlay-swipe'): Promise<void>;
  setBackgroundColor(color: string): Promise<void>;
  setBorderColor(color: string): Promise<void>;
  setButtonStyle(style: 'light' | 'dark'): Promise<void>;
}
