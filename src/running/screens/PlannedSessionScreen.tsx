import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useFocusEffect, useLocalSearchParams } from 'expo-router';

import { useBottomSpace } from '@/shell/scroll/useBottomSpace';
import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Icon } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { writeDay } from '../dates';
import { goBack } from '../goBack';
import type { RunPlanDay } from '../plan';
import { PlannedVsActual } from '../session/PlannedVsActual';
import { SessionActions } from '../session/SessionActions';
import { SESSION_LABEL, sessionStatus } from '../session/sessionRules';
import { StepsCard } from '../session/StepsCard';
import { useRunningStore } from '../store';
import { RunTypeDot } from '../widgets/RunTypeDot';
import { SegmentCard } from '../widgets/SegmentCard';
import { useNeeded } from '../useNeeded';
import { NotKnown } from '../widgets/NotKnown';

/** One session of this week's plan: why, what, and the ways to do it. */
export function PlannedSessionScreen() {
  const { day } = useLocalSearchParams<{ day?: string }>();
  const week = useRunningStore((store) => store.planWeek);
  const session = week?.schedule.find((planned) => planned.day === day);
  return null;
}
