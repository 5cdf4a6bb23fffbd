/*
 * Checks in which order Escape handlers are asked and how far a press travels, with `keyup` events
 * sent from the body. A listener on the document plays the modal further up, which hears a press
 * only when no handler has taken it.
 */
import { subscribeBackKey } from './index.web';

const press = (init: KeyboardEventInit = { key: 'Escape' }) =>
  document.body.dispatchEvent(new KeyboardEvent('keyup', { ...init, bubbles: true }));

it('asks the newest handler first, and a handled press reaches nobody else', () => {
  const heard: string[] = [];
  const modalBelow = () => heard.push('modal');
  document.addEventListener('keyup', modalBelow);
  const handler = (name: string, handles: boolean) =>
    subscribeBackKey(() => {
      heard.push(name);
      return handles;
    });
  const pressAndHear = (init?: KeyboardEventInit) => {
    heard.length = 0;
    press(init);
    return heard;
  };

  const removeScreen = handler('screen', true);
  const removeDialog = handler('dialog', false);
  expect(pressAndHear()).toEqual(['dialog', 'screen']);
  expect(pressAndHear({ key: 'Enter' })).toEqual(['modal']);
  // Escape that ends the composing of a word.
  expect(pressAndHear({ key: 'Escape', isComposing: true })).toEqual(['modal']);

  removeScreen();
  // Removing twice must do nothing: a splice at place -1 would take out the last handler, which is
  // the dialog's.
  removeScreen();
  expect(pressAndHear()).toEqual(['dialog', 'modal']);
  removeDialog();
  expect(pressAndHear()).toEqual(['modal']);
  document.removeEventListener('keyup', modalBelow);
});
