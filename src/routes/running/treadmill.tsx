export { TreadmillRunScreen as default } from '@/running/treadmill/screens/TreadmillRunScreen';
