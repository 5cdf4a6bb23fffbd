export { PrivacyScreen as default } from '@/account/privacy/screens/PrivacyScreen';
