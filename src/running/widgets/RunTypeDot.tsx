import { View } from 'react-native';

import { radius } from '@/shell/theme';

import { RUN_TYPE_COLOR } from '../format';
import type { RunType } from '../records';

/** Stands before what its colour says in words. */
export const RunTypeDot = ({ type, size = 12 }: { type: RunType; size?: number }) => (
  <View style={{ width: size, height: size, borderRadius: radius.pill, backgroundColor: RUN_TYPE_COLOR[type] }} />
);
