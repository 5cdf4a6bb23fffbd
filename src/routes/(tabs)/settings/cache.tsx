export { CacheSettingsScreen as default } from '@/account/storage/screens/CacheSettingsScreen';
