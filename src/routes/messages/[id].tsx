export { ConversationScreen as default } from '@/messaging/conversation/screens/ConversationScreen';
