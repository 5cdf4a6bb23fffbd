import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useState } from 'react';

import { useCoachingStore } from '@/coaching/store';
import { formatApiError } from '@/core/api/apiError';
import { useAuthStore } from '@/core/session/store';
import { SIGN_IN_PATH, startOver } from '@/shell/navigation';
import { useHandler } from '@/shell/useHandler';
import { useLeaveGuard } from '@/shell/useLeaveGuard';

import { canCompleteSignUp, canStartSignUp, EMPTY_SIGN_UP_FORM, type SignUpForm } from '../signUpForm';
import { normalizeUsername } from '../username';
import { useTrainerChoice } from '../useTrainerChoice';
import { SignUpAccount } from '../widgets/SignUpAccount';
import { SignUpEmail } from '../widgets/SignUpEmail';

export function RegisterScreen() {
  // A link may bring the token of a sign-up that was started elsewhere.
  const { token = '' } = useLocalSearchParams<{ token?: string }>();
  const [flowToken, setFlowToken] = useState(token);
  const [stage, setStage] = useState<'email' | 'account'>(token ? 'account' : 'email');
  // Not kept: whoever comes next on a shared phone would read it.
  const [form, setForm] = useState(EMPTY_SIGN_UP_FORM);
  const trainerChoice = useTrainerChoice();
  const [error, setError] = useState('');
  const [created, setCreated] = useState(false);
  const { hasChecked, isLoading, startEmailSignup, completeEmailSignup } = useAuthStore();
  const linkByUsername = useCoachingStore((state) => state.linkByUsername);
  const change = (changes: Partial<SignUpForm>) => setForm((current) => ({ ...current, ...changes }));

  // Going back from the second stage would throw all of it away.
  const toEmail = () => setStage('email');
  const leave = useLeaveGuard(stage === 'account', toEmail);

  // A browser leads back here after the sign-up, and so does its link. Not while this one ends: it goes on by itself.
  const leaveMember = useHandler(() => leave(() => startOver('/workouts/live_feed')));
  useFocusEffect(
    useCallback(() => {
      if (hasChecked && useAuthStore.getState().isLoggedIn) leaveMember();
    }, [hasChecked, leaveMember]),
  );

  /** One request at a time: the store knows of a first tap before this screen is drawn again. */
  const attempt = async (request: () => Promise<void>) => {
    if (created || useAuthStore.getState().isLoading) return;
    setError('');
    try {
      await request();
    } catch (failure) {
      setError(formatApiError(failure));
    }
  };

  const start = () =>
    attempt(async () => {
      const typed = form.email.trim();
      const { flowToken: opened, email } = await startEmailSignup(typed);
      // Without a token the second stage could never be completed.
      if (!opened) throw new Error('Something went wrong. Please try again.');
      setFlowToken(opened);
      change({ email: email || typed });
      setStage('account');
    });

  const complete = () =>
    attempt(async () => {
      await completeEmailSignup({ flowToken, username: normalizeUsername(form.username), password: form.password });
      setCreated(true);
      // The account exists with or without the link, so nobody waits for it.
      const { trainer } = trainerChoice;
      if (trainer) linkByUsername(trainer.username).catch(() => {});
      leave(() => startOver('/auth/onboarding'));
    });

  const shared = { form, onChange: change, error, busy: isLoading || created };
  return stage === 'email' ? (
    <SignUpEmail
      {...shared}
      onContinue={() => canStartSignUp(form) && start()}
      onSignIn={() => router.dismissTo(SIGN_IN_PATH)}
    />
  ) : (
    <SignUpAccount
      {...shared}
      trainerChoice={trainerChoice}
      started={flowToken !== ''}
      onCreate={() => flowToken !== '' && canCompleteSignUp(form) && complete()}
      onOtherEmail={toEmail}
    />
  );
}
