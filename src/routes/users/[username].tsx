export { UserProfileScreen as default } from '@/social/community/profiles/screens/UserProfileScreen';
