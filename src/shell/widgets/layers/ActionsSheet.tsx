import { ActionRow, type ActionRowProps } from '../rows/ActionRow';
import { Sheet } from './Sheet';

export interface SheetAction extends ActionRowProps {
  /** Leaves the sheet open, for what is pressed again and again. */
  staysOpen?: boolean;
}

export interface ActionsSheetProps {
  title: string;
  actions: readonly SheetAction[];
  onClose(): void;
}

/** What can be done with a thing, one below the other. Mount it only while it is open. */
export const ActionsSheet = ({ title, actions, onClose }: ActionsSheetProps) => (
  <Sheet title={title} onClose={onClose}>
    {actions.map(({ staysOpen, onPress, ...action }) => (
      <ActionRow
        key={action.label}
        {...action}
        onPress={() => {
          if (!staysOpen) onClose();
          onPress();
        }}
      />
    ))}
  </Sheet>
);
