import { useNavigation } from 'expo-router';

import { goBack as back } from '@/shell/navigation';

export const goBack = (): void => back('/(tabs)/running');

/** Closes a screen once its work is done. Who has left it meanwhile must not be taken a screen further. */
export function useClose(): () => void {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) goBack();
  };
}
