/*
 * Offers two ways to a trainer, a typed user name and a scanned code, and lets both end in the
 * same connect function. Typed text is cleaned, held back until it is long enough and handed to
 * useSearch, whose state feeds the results below the field. The viewer's present trainers stand
 * above it all.
 */
import { useEffect, useEffectEvent, useState } from 'react';

import { size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';

import { useCoachingStore } from '../store';
import { useSearch } from '@/shell/useSearch';
import { MyCoaches } from './MyCoaches';
import { Section } from './Section';
import { TrainerResults } from './TrainerResults';
import { TrainerScanner } from './TrainerScanner';
import { useConnecting } from './useConnecting';
import { useTrainerScan } from './useTrainerScan';

const SHORTEST_QUERY = 2;
const PAUSE_MS = 350;

export interface FindTrainerProps {
  /** There is an answer below the field, where the keyboard or the tab bar may cover it. */
  onAnswer(): void;
}

/** The viewer's trainers, and the two ways to another one. */
export function FindTrainer({ onAnswer }: FindTrainerProps) {
  const findCoaches = useCoachingStore((store) => store.findCoaches);
  const [typed, setTyped] = useState('');
  const query = typed.trim();
  const found = useSearch({
    query: query.length < SHORTEST_QUERY ? null : query,
    search: findCoaches,
    pauseMs: PAUSE_MS,
  });
  const { connecting, handleConnect } = useConnecting();
  // An effect event calls the latest onAnswer without being a dependency, so a parent that passes
  // a new function with each render does not set off the effect again.
  const tellAnswer = useEffectEvent(onAnswer);
  // A failure counts as an answer as well, since its message and retry button appear in the same
  // place. The effect runs when this turns true, not again for further results while it stays
  // true.
  const hasAnswer = found.isAnswered || found.hasFailed;
  useEffect(() => {
    if (hasAnswer) tellAnswer();
  }, [hasAnswer]);

  const connect = async (username: string) => {
    // The field is emptied only after a success, which also takes the results away; after a
    // failure they stay for another try.
    if (await handleConnect(username)) setTyped('');
  };
  const scan = useTrainerScan((username) => void connect(username));

  return (
    <Section title="FIND A TRAINER">
      <MyCoaches />
      <Card>
        <Button
          kind="quiet"
          stretch
          icon="qrcode-scan"
          label="Scan trainer's QR code"
          onPress={() => void scan.handleOpenScanner()}
        />
        <AppText type="caption" color="muted" align="center">
          or search by username
        </AppText>
        <Field
          label="Search trainer by @username"
          value={typed}
          onChangeText={(text) => setTyped(text.replace(/^@/, ''))}
          leading={<Icon name="at" size={size.iconMedium} color="muted" />}
          busy={found.isSearching}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
        {query.length >= SHORTEST_QUERY && (
          <TrainerResults
            typed={typed}
            trainers={found.items}
            foundNobody={found.isAnswered && found.items.length === 0}
            hasFailed={found.hasFailed}
            onRetry={found.retry}
            connecting={connecting}
            onConnect={(username) => void connect(username)}
          />
        )}
      </Card>
      {scan.isOpen && <TrainerScanner onCode={scan.handleScanResult} onClose={scan.onClose} />}
    </Section>
  );
}
