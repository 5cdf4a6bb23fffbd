/*
 * Draws the lane in browsers, as an image from an escaped data address.
 */
import { laneDrawing } from './laneDrawing';

const address = `data:image/svg+xml,${encodeURIComponent(laneDrawing)}`;

export function LitLane() {
  return <img src={address} alt="" style={{ width: '100%', height: '100%' }} />;
}
