/*
 * Draws the lane natively, whole, centred and resting on the bottom edge.
 */
import { SvgXml } from 'react-native-svg';

import { laneDrawing } from './laneDrawing';

export function LitLane() {
  return <SvgXml xml={laneDrawing} width="100%" height="100%" preserveAspectRatio="xMidYMax meet" />;
}
