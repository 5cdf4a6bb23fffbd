/*
 * Holds what both kinds of falling piece share: their props, and a shape that is a circle or a
 * strip 1.8 times as high as wide, so a size of 10 gives 10 by 18.
 */
import type { ViewStyle } from 'react-native';

import type { Piece, Place } from './confettiFall';

export interface ConfettiPieceProps {
  piece: Piece;
  way: readonly Place[];
}

export const shapeOf = ({ x, size, color, isRound }: Piece): ViewStyle => ({
  position: 'absolute',
  top: 0,
  left: x,
  width: size,
  height: isRound ? size : size * 1.8,
  borderRadius: isRound ? size / 2 : 2,
  backgroundColor: color,
});
