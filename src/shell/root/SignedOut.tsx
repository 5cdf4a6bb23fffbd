/*
 * Draws the invitation to log in that WithAccount shows in place of a personal screen. The route
 * name picks the title, icon and invitation from one table, and SignedOutScreen draws them.
 * WithAccount loads this code by a dynamic import, and only a type is imported back from there, so
 * the two modules don't need each other while they load.
 */
import { goBack } from '../navigation';
import { SignedOutScreen, type SignedOutScreenProps } from '../widgets/SignedOutScreen';
import type { PersonalScreen } from './WithAccount';

/**
 * What differs from screen to screen. `onBack` is left out because it is the same for all of them.
 */
type Words = Pick<SignedOutScreenProps, 'title' | 'icon' | 'invitation'>;

const video: Words = { title: 'Record video', icon: 'video-outline', invitation: 'Log in to record an exercise' };
/**
 * Without a title, which each screen adds for itself: 'nutrition/goals' becomes 'Macro Goals' with
 * this icon and invitation. `as const` keeps the icon's literal type, which would otherwise widen
 * to `string` before it is spread into an entry.
 */
const food = { icon: 'food-apple-outline', invitation: 'Log in to track nutrition' } as const;
const coaching = { icon: 'whistle', invitation: 'Log in to train with a coach' } as const;
const clients = { icon: 'whistle', invitation: 'Log in to coach your clients' } as const;
const run = { icon: 'run-fast', invitation: 'Log in to record a run' } as const;
/**
 * Apart from `run`, since these screens invite to a plan and not to a recording.
 */
const runPlan = { icon: 'run', invitation: 'Log in to train with a plan' } as const;
const settings = { icon: 'cog-outline', invitation: 'Log in to change your settings' } as const;
const workout = { icon: 'dumbbell', invitation: 'Log in to change your workouts' } as const;

const progress: Words = { title: 'Progress', icon: 'chart-line', invitation: 'Log in to see your progress' };

/**
 * The `Record` ties this table to the list in WithAccount: a name added there without words here
 * doesn't compile, nor does an entry for a name that isn't in the list.
 */
const words: Record<PersonalScreen, Words> = {
  'camera/preview': video,
  'camera/record': video,
  'camera/title': video,
  'camera/trim': video,
  'coaching/[id]/live': { ...coaching, title: 'Session' },
  'coaching/progress/[exerciseId]': progress,
  'coaching/progress/index': progress,
  'compose/post': { title: 'New post', icon: 'message-draw', invitation: 'Log in to post' },
  'nutrition/coach': { ...food, title: 'Nutrition coach' },
  'nutrition/coach-setup': { ...food, title: 'Your goal' },
  'nutrition/food-search': { ...food, title: 'Food' },
  'nutrition/goals': { ...food, title: 'Macro Goals' },
  'nutrition/history': { ...food, title: 'Intake history' },
  'nutrition/recipe-editor': { ...food, title: 'New recipe' },
  'profile/appsettings': { ...settings, title: 'App Settings' },
  'profile/coaching': { ...coaching, title: 'Coaching' },
  'profile/coaching_plan': { ...clients, title: 'Workout Plans' },
  'profile/edit': { title: 'Edit Profile', icon: 'account-outline', invitation: 'Log in to edit your profile' },
  'profile/my_plan': { ...coaching, title: 'My Plan' },
  'profile/my_sessions': { ...coaching, title: 'My Appointments' },
  'profile/privacy': { ...settings, title: 'Privacy' },
  'profile/sessions': { ...clients, title: 'Schedule' },
  'running/goal-setup': { ...runPlan, title: 'Training plan' },
  'running/live': { ...run, title: 'GPS run' },
  'running/log': { ...run, title: 'Log a run' },
  'running/run-detail': { title: 'Run', icon: 'run', invitation: 'Log in to see your running' },
  'running/session': { ...runPlan, title: 'Session' },
  'running/setup-wizard': { ...runPlan, title: 'Your goal' },
  'running/treadmill': { ...run, title: 'Treadmill run' },
  'wellness/index': { title: 'Readiness', icon: 'heart-pulse', invitation: 'Log in to see your readiness' },
  'workouts/[id]/add-exercises': { ...workout, title: 'Add to Workout' },
  'workouts/[id]/remove-exercises': { ...workout, title: 'Remove from Workout' },
};

/**
 * The lookup needs no fallback, as `screen` can only be a name that the table covers.
 */
export const SignedOut = ({ screen }: { screen: PersonalScreen }) => (
  <SignedOutScreen {...words[screen]} onBack={() => goBack('/workouts/live_feed')} />
);
