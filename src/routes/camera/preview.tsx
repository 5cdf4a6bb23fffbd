export { PreviewScreen as default } from '@/exercises/camera/screens/PreviewScreen';
