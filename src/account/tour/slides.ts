/*
 * Holds the texts and icons of the app's short tour as plain data, with no logic of its own.
 * Whoever shows the tour reads the array and drops the slide marked for nutrition where it doesn't
 * apply.
 */
import type { IconName } from '@/shell/widgets/Icon';

export interface TutorialSlide {
  /**
   * Typed by the icon set, so a name that the set lacks fails to compile.
   */
  icon: IconName;
  title: string;
  body: string;
  /** Left out for whoever doesn't track nutrition. */
  nutrition?: true;
}

/**
 * The order matters: the first slide greets and the last one sends people off, so a new slide
 * belongs between them. The last text also spells out a path through the menus, which has to
 * change along with them. Only the food slide carries the nutrition mark; without it the others
 * still read as a whole.
 */
export const TUTORIAL_SLIDES: readonly TutorialSlide[] = [
  {
    icon: 'lightning-bolt',
    title: 'Welcome to Kavel',
    body: 'Training that adapts to your body: running plans, readiness, nutrition and coaching in one place. Here is the short tour. Skip it whenever you like.',
  },
  {
    icon: 'heart-pulse',
    title: 'Know when to push',
    body: 'Each morning your readiness score compares your sleep, heart rate and recent training with what is normal for you. Green says go, amber says go easier, red says recover. Your plan follows it, unless you tell it not to.',
  },
  {
    icon: 'run',
    title: 'A plan that trains back',
    body: 'Train for a race, get fitter or learn to run. GPS runs guide you with pace targets and a voice in your ear, and every week is rebuilt around the runs you really did.',
  },
  {
    icon: 'watch-variant',
    title: 'Your watch works here',
    body: 'Runs and sleep arrive from Health Connect or Apple Health, and runs from Strava too. The first sync also brings in your history.',
  },
  {
    icon: 'map-marker-path',
    title: 'Share the miles',
    body: 'Post a run with its map and splits, give kudos and follow your friends. A run is only shared when you say so.',
  },
  {
    icon: 'food-apple',
    title: 'Nutrition that learns you',
    body: 'Search for food, scan a barcode or tap a saved meal. Turn on the coach, and it retunes your targets from what you eat and how your weight moves.',
    nutrition: true,
  },
  {
    icon: 'account-group',
    title: 'Bring a human coach',
    body: "Find your coach by username or QR code, and get plans, appointments and live sessions. Questions? Look in Profile → Help & Support → Help & FAQ. Now let's get moving!",
  },
];
