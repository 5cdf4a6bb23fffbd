export { RecordScreen as default } from '@/exercises/camera/screens/RecordScreen';
