export { ExploreScreen as default } from '@/social/community/explore/screens/ExploreScreen';
