import type { SubscribeBackKey } from './types';

/** The newest one last. */
const handlers: (() => boolean)[] = [];

function onKeyUp(event: KeyboardEvent): void {
  // While an input method composes a word, Escape belongs to it.
  if (event.key !== 'Escape' || event.isComposing) return;
  if ([...handlers].reverse().some((handler) => handler())) event.stopPropagation();
}

/**
 * Escape takes the back key's place. React Native's modals listen for its release at the document, dialogs of the top
 * layer at themselves: listening for the same event between the two, a handled press closes nothing else.
 */
export const subscribeBackKey = ((handler: () => boolean) => {
  // Its own function for each call, so that the same handler may be given twice.
  const entry = () => handler();
  if (handlers.length === 0) document.body.addEventListener('keyup', onKeyUp);
  handlers.push(entry);
  return () => {
    const place = handlers.indexOf(entry);
    if (place < 0) return;
    handlers.splice(place, 1);
    if (handlers.length === 0) document.body.removeEventListener('keyup', onKeyUp);
  };
}) satisfies SubscribeBackKey;
