import { useState } from 'react';
import { fireEvent, render, screen } from '@testing-library/react';
import { TextInput } from 'react-native';

import { Touchable } from '../Touchable';
import { TopLayer } from './TopLayer';

function Opener() {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <Touchable role="button" aria-label="Add a note" onPress={() => setIsOpen(true)} />
      {isOpen && (
        <TopLayer label="Note" onRequestClose={close}>
          <TextInput aria-label="Text" autoFocus onSubmitEditing={close} />
        </TopLayer>
      )}
    </>
  );
}

test('a layer whose field took the focus gives it back to what opened it', () => {
  render(<Opener />);
  const opener = screen.getByLabelText('Add a note');
  opener.focus();
  fireEvent.click(opener);
  const field = screen.getByLabelText('Text');
  expect(document.activeElement).toBe(field);
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(screen.queryByLabelText('Text')).toBeNull();
  expect(document.activeElement).toBe(opener);
});
