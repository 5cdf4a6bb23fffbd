/**
 * On the web there is no native driver, so animations run in JavaScript.
 */
export const hasNativeDriver = false;
