import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { goBack } from '../exits';

/** Heads a screen on which exercises are picked. */
export const PickerHeader = ({ title, onClose = goBack }: { title: string; onClose?(): void }) => (
  <ScreenHeader title={title} actions={<IconButton icon="close" label="Close" round onPress={onClose} />} />
);
