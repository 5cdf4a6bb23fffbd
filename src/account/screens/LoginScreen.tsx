import { router, useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { startOver } from '@/shell/navigation';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import { friendlyLoginError } from '../loginError';
import { AuthPage } from '../widgets/AuthPage';

const leaveForFeed = () => startOver('/workouts/live_feed', { t: String(Date.now()) });

/** Whoever heard no answer to their sign-up, and signs in instead, has been asked nothing yet. */
async function goOn(): Promise<void> {
  const newcomer = useAuthStore.getState().takeUnansweredSignUp();
  if (newcomer) await useProfileStore.getState().loadMe();
  if (newcomer && useProfileStore.getState().username === newcomer) startOver('/auth/onboarding');
  else leaveForFeed();
}

export function LoginScreen() {
  const isLoggedIn = useAuthStore((state) => state.isLoggedIn);
  const isLoading = useAuthStore((state) => state.isLoading);
  const login = useAuthStore((state) => state.login);
  // Not kept: who signs in here is nobody else's business on a shared phone.
  const [identifier, setIdentifier] = useState('');
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const passwordField = useRef<TextInput>(null);

  // Only while it is in front: covered by the sign-up screen, it must not take a new member away from there.
  useFocusEffect(
    useCallback(() => {
      if (isLoggedIn && !isLoading) void goOn();
    }, [isLoggedIn, isLoading]),
  );

  const canSignIn = identifier !== '' && password !== '';
  const signIn = async () => {
    // The store knows of a first tap before this screen is drawn again.
    if (!canSignIn || useAuthStore.getState().isLoading) return;
    setError('');
    try {
      await login(identifier, password);
    } catch (failure) {
      setError(friendlyLoginError(failure));
    }
  };

  return (
    <AuthPage
      title="Welcome back"
      subtitle="Log in to your Kavel account"
      error={error}
      actions={
        <>
          <Button label="Log in" size="large" stretch busy={isLoading} disabled={!canSignIn} onPress={signIn} />
          <Button
            label="Create account"
            kind="line"
            size="large"
            stretch
            onPress={() => router.navigate('/auth/register')}
          />
          <Button label="Browse without logging in" kind="text" stretch onPress={leaveForFeed} />
        </>
      }
    >
      <Field
        label="Email or username"
        value={identifier}
        onChangeText={setIdentifier}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <Field
        ref={passwordField}
        label="Password"
        secret
        value={password}
        onChangeText={setPassword}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="current-password"
        returnKeyType="go"
        onSubmitEditing={signIn}
      />
    </AuthPage>
  );
}
