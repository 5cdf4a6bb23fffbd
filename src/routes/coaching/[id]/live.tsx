export { LiveSessionScreen as default } from '@/coaching/live/screens/LiveSessionScreen';
