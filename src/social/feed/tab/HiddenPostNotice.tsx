import { useSettingsStore } from '@/core/settings/store';
import { Toast } from '@/shell/widgets/layers/Toast';

import { hideKinds } from '../hideKinds';

const NOTICE_MS = 8000;

/** For whoever has posted a text that their own feed leaves out: it looks as if it were lost. */
export function HiddenPostNotice({ onEnd }: { onEnd(): void }) {
  const show = () => {
    onEnd();
    void hideKinds(useSettingsStore.getState().feedHiddenKinds.filter((kind) => kind !== 'text'));
  };
  return (
    <Toast
      text="Your feed hides text posts, also your own."
      action={{ label: 'Show them', onPress: show }}
      durationMs={NOTICE_MS}
      onEnd={onEnd}
    />
  );
}
