/*
 * Shows the inbox as a tab, without a back handler.
 */
import { MessagesInbox } from '../widgets/MessagesInbox';

export const MessagesTab = () => <MessagesInbox />;
