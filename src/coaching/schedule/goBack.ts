import { router } from 'expo-router';

/** Also for a screen that was opened by its address, which may have nothing beneath. */
export const goBack = (): void => (router.canGoBack() ? router.back() : router.replace('/(tabs)/profile/coaching'));
