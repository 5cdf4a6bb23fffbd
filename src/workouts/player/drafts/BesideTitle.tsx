import { View, type ViewProps } from 'react-native';

import { keepsFocus } from '@/shell/widgets/press/keepsFocus';

import { usePlayerStore } from '../state';
import { leaveField, stayAtTitle } from './titles';

interface BesideTitleProps extends ViewProps {
  entryKey: string;
}

/** Belongs to the title's field: who presses what is in it, or gets there by the keyboard, hasn't left the title yet. */
export function BesideTitle({ entryKey, ...view }: BesideTitleProps) {
  const player = usePlayerStore();
  return (
    <View {...keepsFocus} onFocus={() => stayAtTitle(player)} onBlur={() => leaveField(player, entryKey)} {...view} />
  );
}
