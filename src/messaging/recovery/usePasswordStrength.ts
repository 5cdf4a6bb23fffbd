/*
 * Turns a typed password into a strength verdict and the words for it. Each change first reports
 * "not strong", then waits for a pause in typing, judges the password against the person's own
 * details, and reports the result. The verdict is stored with its password, which is how the hook
 * knows whether it is still checking.
 */
import { useEffect, useMemo, useState } from 'react';

import { useProfileStore } from '@/core/profile/store';
import {
  assessRecoveryPassword,
  recoveryPasswordPersonalInputs,
  type RecoveryPasswordAssessment,
} from '@/e2ee/vault/password/rules';
import { useHandler } from '@/shell/useHandler';

const TYPING_PAUSE_MS = 140;
const LABELS = ['Too weak', 'Weak', 'Fair', 'Good'];

export function strengthLabel(isChecking: boolean, assessment?: RecoveryPasswordAssessment): string {
  if (isChecking) return 'Checking strength…';
  if (!assessment?.normalizedPassword) return 'Use 8–256 characters and make it Strong.';
  if (assessment.strong) return 'Strong';
  // Scores 0 to 3 pick a label, and a negative one counts as 0. A score of 4 that still isn't
  // strong has no label and becomes "Almost strong".
  return LABELS[Math.max(0, assessment.score)] ?? 'Almost strong';
}

function usePersonalInputs(): string[] {
  const username = useProfileStore((store) => store.username);
  const email = useProfileStore((store) => store.email);
  const firstName = useProfileStore((store) => store.firstName);
  const lastName = useProfileStore((store) => store.lastName);
  // Keeps the same array while the details are the same. A new one on each render would restart
  // the pause below.
  return useMemo(
    () => recoveryPasswordPersonalInputs({ username, email, firstName, lastName }),
    [username, email, firstName, lastName],
  );
}

/** Judges what is typed at each pause. Until the verdict on exactly this password is there, it counts as not strong. */
export function usePasswordStrength(password: string, onValidityChange: (isStrong: boolean) => void) {
  const personalInputs = usePersonalInputs();
  const [verdict, setVerdict] = useState<{ password: string; assessment: RecoveryPasswordAssessment }>();
  const report = useHandler(onValidityChange);
  if (!password && verdict) setVerdict(undefined);

  useEffect(() => {
    report(false);
    if (!password) return;
    let isCurrent = true;
    const judge = async () => {
      const assessment = await assessRecoveryPassword(password, personalInputs).catch(() => ({
        normalizedPassword: password,
        score: 0,
        guesses: 0,
        strong: false,
        feedback: 'Could not check password strength. Try again.',
      }));
      // Clearing the timer can't stop a judgement that has already begun, so its late result is
      // dropped here.
      if (!isCurrent) return;
      setVerdict({ password, assessment });
      report(assessment.strong);
    };
    const timer = setTimeout(() => void judge(), TYPING_PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [password, personalInputs, report]);

  // The last verdict stays while the next one is made, so that the meter doesn't flicker with each letter.
  return { isChecking: password !== '' && verdict?.password !== password, assessment: verdict?.assessment };
}
