export { HistoryScreen as default } from '@/nutrition/history/screens/HistoryScreen';
