import type { CSSProperties } from 'react';

import type { PictureProps } from './Picture.types';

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
    onLoad={({ currentTarget: { naturalWidth: width, naturalHeight: height } }) => onLoad?.({ width, height })}
    onError={onError}
  />
);

const filling: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' };
