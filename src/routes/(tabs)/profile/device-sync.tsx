export { DeviceSyncScreen as default } from '@/account/help/screens/DeviceSyncScreen';
