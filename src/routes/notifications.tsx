export { NotificationsScreen as default } from '@/social/community/notifications/screens/NotificationsScreen';
