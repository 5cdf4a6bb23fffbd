import type { OpenHealthConnect } from './types';

// Loaded with the first call: the library fails as a whole where its native part is missing.
export const openHealthConnect: OpenHealthConnect = () => import('react-native-health-connect');
