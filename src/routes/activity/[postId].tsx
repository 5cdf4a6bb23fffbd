export { ActivityDetailScreen as default } from '@/social/feed/screens/ActivityDetailScreen';
