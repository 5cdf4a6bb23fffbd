export { LiveRunScreen as default } from '@/running/tracking/screens/LiveRunScreen';
