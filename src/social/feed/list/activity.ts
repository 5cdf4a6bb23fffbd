/** What the Feed page is made of: it comes as one, and is asked for its posts before it is drawn. */
export { useActivityFeedStore } from '../store';
export { ActivityFeedList } from './ActivityFeedList';
