import { ConfirmCard } from '../../widgets/ConfirmCard';

interface EndDialogProps {
  /** Rejects when the session goes on. */
  onEnd(): Promise<void>;
  onClose(): void;
}

/** Asks before a session ends. */
export const EndDialog = ({ onEnd, onClose }: EndDialogProps) => (
  <ConfirmCard
    title="End Session"
    message="Mark this session as completed? A workout will be saved to the client's history."
    action="End Session"
    closesOutside
    onConfirm={onEnd}
    failure="Could not end session."
    onClose={onClose}
  />
);
