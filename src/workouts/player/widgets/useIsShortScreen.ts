import { useWindowDimensions } from 'react-native';

const SHORT = 720;

/** Whether what lies over the film has to move closer together. */
export const useIsShortScreen = (): boolean => useWindowDimensions().height < SHORT;
