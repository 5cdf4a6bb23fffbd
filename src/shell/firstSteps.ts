// A new member answers some questions, may plan their runs, and sees a tour. Who closes the app on the way goes on there.
import { router } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { rememberViewer } from '@/core/session/viewer';

import { loadForm, useKeptForms } from './form/keptForms';

const NAME = 'firstSteps';
const QUESTIONS = '/auth/onboarding';

const placeNow = () => useKeptForms.getState().forms[NAME]?.['']?.typed.place as string | undefined;
const moveTo = (place: string | null) => useKeptForms.getState().keep(NAME, '', place ? { place } : {});

/** The questions show. Only they begin the way: no account of former days is on it. */
export const beginFirstSteps = (): void => moveTo(QUESTIONS);

/** The way leads on to `place`. */
export async function goOnTo(place: string): Promise<void> {
  await loadForm(NAME);
  if (placeNow()) moveTo(place);
}

export const endFirstSteps = (): void => moveTo(null);

/** The device's copy is there at once, also without reception. */
const untilProfileIsKnown = (): Promise<void> =>
  new Promise((resolve) => {
    const look = ({ username } = useProfileStore.getState()) => {
      if (!username) return;
      stop();
      resolve();
    };
    const stop = useProfileStore.subscribe((profile) => look(profile));
    look();
  });

/** For the start of the app: opens the step that somebody has left, over the feed. */
export async function resumeFirstSteps(): Promise<void> {
  await loadForm(NAME);
  if (!placeNow()) return;
  const isSameViewer = rememberViewer();
  await untilProfileIsKnown();
  const place = placeNow();
  if (!place || !isSameViewer()) return;
  // They have answered on another device.
  if (place === QUESTIONS && useProfileStore.getState().onboardingCompleted) endFirstSteps();
  else router.push(place);
}
