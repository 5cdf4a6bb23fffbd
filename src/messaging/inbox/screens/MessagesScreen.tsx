/*
 * Shows the inbox with a way back, naming the messages tab.
 */
import { goBack } from '@/shell/navigation';

import { MessagesInbox } from '../widgets/MessagesInbox';

export const MessagesScreen = () => <MessagesInbox onBack={() => goBack('/(tabs)/messages-tab')} />;
