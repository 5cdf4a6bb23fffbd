export { HelpHubScreen as default } from '@/account/help/screens/HelpHubScreen';
