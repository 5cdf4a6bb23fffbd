export { EditProfileScreen as default } from '@/account/edit/screens/EditProfileScreen';
