import { router, type Href } from 'expo-router';

/** Also for a screen that was opened by its address, which may have nothing beneath. */
export const goBack = (elsewhere: Href = '/(tabs)/nutrition'): void =>
  router.canGoBack() ? router.back() : router.replace(elsewhere);
