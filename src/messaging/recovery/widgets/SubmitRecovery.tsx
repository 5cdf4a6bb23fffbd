/*
 * Ends both recovery forms with their errors, a progress line and the buttons. While the form is
 * busy, the stage picks the label of the button and the progress text; otherwise the caller's
 * label stands. The progress line is mounted only while busy, so its seconds begin anew with each
 * attempt.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { RecoveryStage } from '@/e2ee/vault/types';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

const checking = {
  label: 'Checking recovery…',
  progress: 'Checking whether a previous setup can continue safely.',
};
/**
 * Indexed by stage, so each possible stage needs an entry. Idle has the checking texts because a
 * form can be busy before a stage is reported, for instance while it still asserts the password.
 */
const stages = {
  idle: checking,
  checking,
  deriving: {
    label: 'Securing password…',
    progress: 'Securing your recovery password on this device. This can take a moment.',
  },
  saving: {
    label: 'Saving recovery…',
    progress: 'Saving encrypted recovery. If the connection drops, retry continues safely.',
  },
};

export interface SubmitRecoveryProps {
  label: string;
  onPress(): void;
  isBusy: boolean;
  disabled: boolean;
  stage: RecoveryStage | 'idle';
  /** Empty ones, and those that say the same again, don't show. */
  errors: string[];
  /** Leads on without recovery. */
  skip?: { label: string; onPress(): void };
}

/** The end of both forms: what went wrong, what is going on, and the buttons. */
export function SubmitRecovery({ label, onPress, isBusy, disabled, stage, errors, skip }: SubmitRecoveryProps) {
  // The set drops repeated messages, which also keeps the keys unique: when a form's own problem
  // and the error prop say the same, one box shows.
  return (
    <View style={styles.end}>
      {[...new Set(errors)].map((error) => (
        <ErrorBox key={error} message={error} />
      ))}
      {isBusy && <Progress text={stages[stage].progress} />}
      <Button
        size="large"
        stretch
        label={isBusy ? stages[stage].label : label}
        busy={isBusy}
        disabled={disabled}
        onPress={onPress}
      />
      {skip && <Button kind="text" stretch label={skip.label} disabled={isBusy} onPress={skip.onPress} />}
    </View>
  );
}

function Progress({ text }: { text: string }) {
  // Date.now is passed uncalled, so React calls it once on mounting. A change of stage keeps this
  // start, and the seconds run on over the whole attempt.
  const [began] = useState(Date.now);
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    // Reckoned from the clock instead of counting ticks, so late ticks lose no time: after 4200 ms
    // it shows 4. The minimum of 1 covers a first tick that measures just under a second.
    const timer = setInterval(() => setSeconds(Math.max(1, Math.floor((Date.now() - began) / 1000))), 1000);
    // Stops the timer when the work ends and the line is unmounted.
    return () => clearInterval(timer);
  }, [began]);
  return (
    <AppText type="small" color="soft" align="center">
      {/* Only the text is read out, not each second. */}
      <AppText type="small" color="soft" role="status" accessibilityLiveRegion="polite">
        {text}
      </AppText>
      {seconds > 0 && ` ${seconds}s`}
    </AppText>
  );
}

const styles = StyleSheet.create({ end: { gap: space.m } });
