export { SessionsScreen as default } from '@/coaching/schedule/screens/SessionsScreen';
