import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** A value where `at` is 0, and where it is 1. */
export type Span = readonly [number, number];

export interface EasedProps {
  /** Where the view stands between its two ends. A change is animated, without React. */
  at: number;
  opacity?: Span;
  translateX?: Span;
  translateY?: Span;
  scale?: Span;
  /** In percent. */
  width?: Span;
  /** Comes from 0 when it appears, with this curve. Otherwise it appears where it stands. */
  enters?: 'cubic' | 'quad';
  duration?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
