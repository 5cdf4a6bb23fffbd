export { HomeScreen as default } from '@/health/home/screens/HomeScreen';
