export { MessageSecurityScreen as default } from '@/messaging/security/screens/MessageSecurityScreen';
