import { AppDialog } from './AppDialog';
import { useDialogStore } from './appAlert';
import './systemAlerts';

/** Draws the dialog that `appAlert` asks for. Mounted once, above all screens. */
export function AppDialogHost() {
  const { config, serial, close } = useDialogStore();
  return config && <AppDialog key={serial} config={config} close={close} />;
}
