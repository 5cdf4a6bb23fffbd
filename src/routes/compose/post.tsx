export { ComposePostScreen as default } from '@/social/feed/screens/ComposePostScreen';
