export { FollowingRoute as default } from '@/social/community/profiles/screens/FollowListScreen';
