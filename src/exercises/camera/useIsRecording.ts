/** Whether a recorder lies over the app: what plays below it would be heard. A phone's own one stops the app. */
export const useIsRecording = (): boolean => false;
