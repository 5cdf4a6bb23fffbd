import type { ReactNode } from 'react';

import { lateComponent } from '@/shell/lateComponent';
import { useSession } from '@/shell/useSession';

import { useMessageRecoveryAccess } from '../useMessageRecoveryAccess';

// Most people pass without being asked for anything.
const MessageRecoveryPrompt = lateComponent(
  async () => (await import('./MessageRecoveryPrompt')).MessageRecoveryPrompt,
);

interface MessageRecoveryGateProps {
  /** Stands above the prompt, where the screen has no header of its own before the gate is open. */
  header?: ReactNode;
  children: ReactNode;
}

/** What it holds is only there, and loads messages, once this device may read them. */
export function MessageRecoveryGate({ header, children }: MessageRecoveryGateProps) {
  const { isLoggedIn, viewerUserId } = useSession();
  const access = useMessageRecoveryAccess(viewerUserId, isLoggedIn);
  if (access.phase === 'ready') return children;
  return (
    <>
      {header}
      <MessageRecoveryPrompt
        {...access}
        onSetup={access.setup}
        onUnlock={access.unlock}
        onRequestDeviceLink={access.requestTrustedDeviceApproval}
        onContinue={access.continueWithoutRecovery}
        onRetry={() => void access.refresh()}
        onCodeSaved={access.confirmRecoveryCodeSaved}
        onConfirmReanchor={access.confirmReanchor}
      />
    </>
  );
}
