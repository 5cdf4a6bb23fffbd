import type { CSSProperties, SyntheticEvent } from 'react';

import type { PictureProps } from './Picture.types';

/** Without reception the browser would draw its sign for a broken picture. It comes when the connection is back. */
function hideUntilLoaded({ currentTarget: picture }: SyntheticEvent<HTMLImageElement>): void {
  picture.style.visibility = 'hidden';
  const address = picture.src;
  const tryAgain = () => {
    if (picture.isConnected && picture.src === address) picture.src = address;
  };
  window.addEventListener('online', tryAgain, { once: true });
}

/** One element: the phone's picture would bring three more and its own drawings, which lists of pictures feel. */
export const Picture = ({ source, fit, isHidden, canWait, blurRadius, onLoad, onError }: PictureProps) => (
  <img
    src={source.uri}
    alt=""
    decoding="async"
    loading={canWait ? 'lazy' : 'eager'}
    draggable={false}
    style={{
      ...filling,
      objectFit: fit,
      opacity: isHidden ? 0 : 1,
      filter: blurRadius === undefined ? undefined : `blur(${blurRadius}px)`,
    }}
    onLoad={({ currentTarget: picture }) => {
      picture.style.visibility = '';
      onLoad?.({ width: picture.naturalWidth, height: picture.naturalHeight });
    }}
    onError={(event) => {
      hideUntilLoaded(event);
      onError?.();
    }}
  />
);

const filling: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' };
