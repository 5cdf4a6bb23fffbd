import { createDeviceStore } from '@/core/deviceStore';

export interface AppDialogButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  /** Runs after the dialog has closed, so that it may open the next one. */
  onPress?(): void;
}

export interface AppDialogRequest {
  title: string;
  message?: string;
  /** At least one. */
  buttons: readonly AppDialogButton[];
}

interface DialogStore {
  config: AppDialogRequest | null;
  /** Goes up with every dialog, so that one that follows another is drawn as a new one. */
  serial: number;
  /** Replaces whatever is shown; none of its actions run. */
  open(config: AppDialogRequest): void;
  close(): void;
}

export const useDialogStore = createDeviceStore<DialogStore>(
  'A dialog that tells why a session ended has to outlive it.',
  (set) => ({
    config: null,
    serial: 0,
    open: (config) => set(({ serial }) => ({ config, serial: serial + 1 })),
    close: () => set({ config: null }),
  }),
);

/** Shows a dialog above everything and returns at once: an answer arrives through its button's `onPress`. */
export function appAlert(title: string, message?: string | null, buttons?: readonly AppDialogButton[]): void {
  openAlert(title, message, buttons);
}

/** As above, for a screen whose dialog means nothing without it: gives a function that closes it. */
export function openAlert(title: string, message?: string | null, buttons?: readonly AppDialogButton[]): () => void {
  const config = { title, message: message ?? undefined, buttons: buttons?.length ? buttons : [{ text: 'OK' }] };
  const { open, close } = useDialogStore.getState();
  open(config);
  return () => {
    if (useDialogStore.getState().config === config) close();
  };
}
