/*
 * Mounts a page where one alert can be asked for from two places: a long press on a tall area of
 * the page, and a button inside a sheet. Both share the isDeleted state, so a confirmed deletion
 * shows in the page and in the sheet alike. The sheet also has a text field and a footer.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { TextInput } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { AppDialogHost } from '@/shell/dialog/AppDialogHost';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { Touchable } from '@/shell/widgets/Touchable';

function Page() {
  const [isOpen, setIsOpen] = useState(false);
  const [isDeleted, setIsDeleted] = useState(false);
  // Nothing here sets isDeleted back to false, so after one 'Delete' the changed labels stay until
  // the page is loaded anew.
  const ask = () =>
    appAlert('Delete this run?', 'It is gone for good.', [
      { text: 'Keep it', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => setIsDeleted(true) },
    ]);
  return (
    <>
      <AppDialogHost />
      <Button label="Open the sheet" onPress={() => setIsOpen(true)} />
      <Touchable role="button" onLongPress={ask} style={{ width: '100%', height: 800 }}>
        <AppText>{isDeleted ? 'Deleted run' : 'Run'}</AppText>
      </Touchable>
      {isOpen && (
        <Sheet
          title="Run"
          onClose={() => setIsOpen(false)}
          footer={<Button label="Save" onPress={() => setIsOpen(false)} />}
        >
          <TextInput aria-label="Notes" />
          <Button label={isDeleted ? 'Deleted' : 'Delete run'} onPress={ask} />
        </Sheet>
      )}
    </>
  );
}

createRoot(document.getElementById('root')!).render(<Page />);
