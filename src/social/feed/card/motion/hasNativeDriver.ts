/** Whether animations run without React and the app's own code. */
export const hasNativeDriver = true;
