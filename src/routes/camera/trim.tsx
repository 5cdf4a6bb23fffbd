export { TrimScreen as default } from '@/exercises/camera/screens/TrimScreen';
