export { MessagesTab as default } from '@/messaging/inbox/screens/MessagesTab';
