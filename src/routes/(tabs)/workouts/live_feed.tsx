export { LiveFeedTab as default } from '@/social/feed/screens/LiveFeedTab';
