import type { ReactNode } from 'react';
import { router } from 'expo-router';

import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

export interface InboxHeaderProps {
  /** Only where the inbox lies over other screens. */
  onBack?(): void;
}

interface Props extends InboxHeaderProps {
  isSignedOut?: boolean;
  /** Begins a new message. */
  compose?: ReactNode;
  children?: ReactNode;
}

export const InboxHeader = ({ onBack, isSignedOut, compose, children }: Props) => (
  <ScreenHeader
    title="Messages"
    onBack={onBack}
    actions={
      !isSignedOut && (
        <>
          {/* Also for whom the recovery password keeps out: there it can be changed. */}
          <IconButton
            round
            icon="shield-lock-outline"
            label="Message security"
            onPress={() => router.push('/messages/security')}
          />
          {compose}
        </>
      )
    }
  >
    {children}
  </ScreenHeader>
);
