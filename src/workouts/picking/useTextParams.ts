import { useLocalSearchParams } from 'expo-router';

/** Reads a route's parameter as a text: the first where an address gives several, empty where it gives none. */
export function useTextParams(): (name: string) => string {
  const params = useLocalSearchParams();
  return (name) => [params[name]].flat()[0]?.trim() ?? '';
}
