export { UploadsScreen as default } from '@/exercises/uploads/screens/UploadsScreen';
