export { LogRunScreen as default } from '@/running/screens/LogRunScreen';
