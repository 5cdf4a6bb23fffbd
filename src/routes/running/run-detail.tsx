export { RunDetailScreen as default } from '@/running/screens/RunDetailScreen';
