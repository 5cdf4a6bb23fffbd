export { AppSettingsScreen as default } from '@/account/settings/screens/AppSettingsScreen';
