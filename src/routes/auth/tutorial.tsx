export { TutorialScreen as default } from '@/account/tour/screens/TutorialScreen';
