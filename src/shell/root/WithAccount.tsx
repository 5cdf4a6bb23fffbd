import type { ReactNode } from 'react';

import { useAuthStore } from '@/core/session/store';

import { lateComponent } from '../lateComponent';

/** Screens of no use without an account, as the router names them. What they say then is in SignedOut.tsx. */
const PERSONAL = [
  'camera/preview',
  'camera/record',
  'camera/title',
  'camera/trim',
  'coaching/[id]/live',
  'coaching/progress/[exerciseId]',
  'coaching/progress/index',
  'compose/post',
  'nutrition/coach',
  'nutrition/coach-setup',
  'nutrition/food-search',
  'nutrition/goals',
  'nutrition/history',
  'nutrition/recipe-editor',
  'profile/appsettings',
  'profile/coaching',
  'profile/coaching_plan',
  'profile/edit',
  'profile/my_plan',
  'profile/my_sessions',
  'profile/privacy',
  'profile/sessions',
  'running/goal-setup',
  'running/live',
  'running/log',
  'running/run-detail',
  'running/session',
  'running/setup-wizard',
  'running/treadmill',
  'wellness/index',
  'workouts/[id]/add-exercises',
  'workouts/[id]/remove-exercises',
] as const;
export type PersonalScreen = (typeof PERSONAL)[number];

const SignedOut = lateComponent(() => import('./SignedOut').then((file) => file.SignedOut));

/** Stands around every screen, and offers the sign-in in place of one that needs it. */
export function WithAccount({ screen, children }: { screen: string; children: ReactNode }) {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const personal = isLoggedIn ? undefined : PERSONAL.find((name) => name === screen);
  return personal ? <SignedOut screen={personal} /> : children;
}
