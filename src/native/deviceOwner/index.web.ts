import type { DeviceOwner } from './types';

export const deviceOwner: DeviceOwner = {
  confirm: (prompt, askOtherwise) => askOtherwise(prompt),
};
