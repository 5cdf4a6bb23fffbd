export { TitleScreen as default } from '@/exercises/camera/screens/TitleScreen';
