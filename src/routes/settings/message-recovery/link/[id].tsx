export { MessageDeviceLinkReviewScreen as default } from '@/messaging/deviceLinks/screens/MessageDeviceLinkReviewScreen';
