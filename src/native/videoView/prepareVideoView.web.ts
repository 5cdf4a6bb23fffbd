/*
 * Fetches the stream library early; a failure is dropped, as loadStream asks again.
 */
import { loadStreamPlayer } from './loadStream';
import type { PrepareVideoView } from './prepareVideoView.types';

export const prepareVideoView: PrepareVideoView = () => {
  loadStreamPlayer().catch(() => {});
};
