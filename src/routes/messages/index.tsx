export { MessagesScreen as default } from '@/messaging/inbox/screens/MessagesScreen';
