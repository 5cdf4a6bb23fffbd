export { PlannedSessionScreen as default } from '@/running/screens/PlannedSessionScreen';
