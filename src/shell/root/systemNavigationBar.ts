import { navigationBar } from '@/native/navigationBar';

import { color } from '../theme';

async function setUp(): Promise<void> {
  const steps = [
    () => navigationBar.setVisibility('visible'),
    () => navigationBar.setPosition('relative'),
    () => navigationBar.setBehavior('inset-swipe'),
    () => navigationBar.setBackgroundColor(color.ground),
    () => navigationBar.setBorderColor(color.line),
    () => navigationBar.setButtonStyle('light'),
  ];
  // Devices support some of these and reject the others.
  for (const step of steps) await step().catch(() => {});
}

/** Sheets and videos may have hidden or recoloured the phone's own bar; this puts it right again. */
export function ensureAndroidNavigationBarVisible(): void {
  void setUp();
}
