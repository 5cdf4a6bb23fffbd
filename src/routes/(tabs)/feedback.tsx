export { FeedbackScreen as default } from '@/account/feedback/screens/FeedbackScreen';
