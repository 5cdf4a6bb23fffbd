import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { createPortal } from 'react-dom';

import { subscribeBackKey } from '@/native/backKey';
import { keyboard } from '@/native/keyboard';

import { closeOnStepBack } from '../../root/historyGuard';
import { catchSecondTap } from '../press/catchSecondTap';
import { keepsFocus } from '../press/keepsFocus';
import { useOpenedUnderFinger } from '../press/useOpenedUnderFinger';
import type { TopLayerProps } from './TopLayer.types';

/**
 * The browser's own top layer: what opens last lies above everything, and the focus stays inside.
 * Mount it only while it is open.
 */
export function TopLayer({ onRequestClose, label, children }: TopLayerProps) {
  const layer = useRef<HTMLDialogElement>(null);
  const [opener] = useState(() => document.activeElement);
  const requestClose = useEffectEvent(onRequestClose);
  const isUnderFinger = useOpenedUnderFinger();
  // Whatever is in the layer keeps clear of the phone's keyboard.
  const covered = useSyncExternalStore(keyboard.subscribe, keyboard.height);
  const top = useSyncExternalStore(keyboard.subscribe, keyboard.push);

  useLayoutEffect(() => {
    const dialog = layer.current!;
    // A field that asked for the focus keeps it. Otherwise nothing is chosen, and no keyboard comes up.
    const focused = dialog.contains(document.activeElement) ? (document.activeElement as HTMLElement) : dialog;
    dialog.showModal();
    focused.focus();
    catchSecondTap();
    return () => {
      dialog.close();
      // The browser gives the focus back to whatever had it last, which is a field in here if one had asked for it.
      if (dialog.contains(document.activeElement)) (opener as HTMLElement).focus({ preventScroll: true });
      catchSecondTap();
    };
  }, [opener]);

  useEffect(() => {
    const dialog = layer.current!;
    // Escape is the back key, which asks one layer after the other. Left alone, the browser would close this one itself.
    const leaveToBackKey = (event: KeyboardEvent) => {
      if (event.key === 'Escape') event.preventDefault();
    };
    // What remains is the back gesture of a phone's browser.
    const onCancel = (event: Event) => {
      event.preventDefault();
      requestClose();
    };
    document.addEventListener('keydown', leaveToBackKey);
    dialog.addEventListener('cancel', onCancel);
    const unsubscribe = subscribeBackKey(() => {
      requestClose();
      return true;
    });
    const stopGuarding = closeOnStepBack(() => requestClose());
    return () => {
      document.removeEventListener('keydown', leaveToBackKey);
      dialog.removeEventListener('cancel', onCancel);
      unsubscribe();
      stopGuarding();
    };
  }, []);

  return createPortal(
    <dialog
      ref={layer}
      aria-label={label}
      tabIndex={-1}
      // React would pass a press on to whatever the layer was opened from.
      onClick={(event) => event.stopPropagation()}
      style={{
        display: 'flex',
        flexDirection: 'column',
        position: 'fixed',
        inset: 0,
        top,
        width: '100%',
        height: `calc(100% - ${covered}px)`,
        maxWidth: 'none',
        maxHeight: 'none',
        margin: 0,
        padding: 0,
        border: 0,
        outline: 'none',
        overflow: 'hidden',
        background: 'none',
      }}
    >
      {children}
      {/* It takes the touch; the focus stays where it is. */}
      {isUnderFinger && <div style={{ position: 'absolute', inset: 0, zIndex: 1 }} {...keepsFocus} />}
    </dialog>,
    document.body,
  );
}
