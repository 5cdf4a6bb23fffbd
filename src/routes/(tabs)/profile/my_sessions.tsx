export { MySessionsScreen as default } from '@/coaching/schedule/screens/MySessionsScreen';
