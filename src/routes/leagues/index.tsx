export { LeaguesScreen as default } from '@/social/community/leagues/screens/LeaguesScreen';
