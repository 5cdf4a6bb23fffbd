/*
 * Mounts a page with a dialog host and a button that opens a sheet, whose own button raises an
 * alert over it. The answer comes back through the state of the page, so the label in the open
 * sheet tells what was chosen.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';

import { appAlert } from '@/shell/dialog/appAlert';
import { AppDialogHost } from '@/shell/dialog/AppDialogHost';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/Sheet';

function Page() {
  const [isOpen, setIsOpen] = useState(false);
  const [isDeleted, setIsDeleted] = useState(false);
  // 'Keep it' has no handler and leaves the state alone, so the label stays 'Delete run' after it.
  const ask = () =>
    appAlert('Delete this run?', 'It is gone for good.', [
      { text: 'Keep it', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => setIsDeleted(true) },
    ]);
  return (
    <>
      <AppDialogHost />
      <Button label="Open the sheet" onPress={() => setIsOpen(true)} />
      {isOpen && (
        <Sheet title="Run" onClose={() => setIsOpen(false)}>
          <Button label={isDeleted ? 'Deleted' : 'Delete run'} onPress={ask} />
        </Sheet>
      )}
    </>
  );
}

createRoot(document.getElementById('root')!).render(<Page />);
