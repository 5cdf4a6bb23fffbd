/** Whether 9:05 PM is 21:05 on this device. */
export type CountsTo24 = () => boolean;
