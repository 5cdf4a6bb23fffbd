import { useRouter } from 'expo-router';

import { openSection } from '@/shell/navigation';

import { MessagesInbox } from '../widgets/MessagesInbox';

export function MessagesScreen() {
  const router = useRouter();
  return <MessagesInbox onBack={() => (router.canGoBack() ? router.back() : openSection('/(tabs)/messages-tab'))} />;
}
