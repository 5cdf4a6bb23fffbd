export { ProfileScreen as default } from '@/account/profile/screens/ProfileScreen';
