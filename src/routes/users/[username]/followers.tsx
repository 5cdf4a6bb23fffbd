export { FollowersRoute as default } from '@/social/community/profiles/screens/FollowListScreen';
