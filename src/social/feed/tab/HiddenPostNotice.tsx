import { useSettingsStore } from '@/core/settings/store';
import { Toast } from '@/shell/widgets/layers/Toast';

import { useActivityFeedStore } from '../store';

const NOTICE_MS = 8000;

/** For whoever has posted a text that their own feed leaves out: it looks as if it were lost. */
export function HiddenPostNotice({ onEnd }: { onEnd(): void }) {
  const show = async () => {
    onEnd();
    const { feedHiddenKinds, setFeedHiddenKinds } = useSettingsStore.getState();
    await setFeedHiddenKinds(feedHiddenKinds.filter((kind) => kind !== 'text'));
    await useActivityFeedStore.getState().refresh();
  };
  return (
    <Toast
      text="Your feed hides text posts, also your own."
      action={{ label: 'Show them', onPress: () => void show() }}
      durationMs={NOTICE_MS}
      onEnd={onEnd}
    />
  );
}
