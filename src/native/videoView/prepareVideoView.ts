/*
 * Meets the shared type by doing nothing: no library is loaded ahead here.
 */
import type { PrepareVideoView } from './prepareVideoView.types';

export const prepareVideoView: PrepareVideoView = () => {};
