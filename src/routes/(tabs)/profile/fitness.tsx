export { FitnessHubScreen as default } from '@/account/help/screens/FitnessHubScreen';
