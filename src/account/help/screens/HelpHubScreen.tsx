/*
 * Lists the ways to get help as data and leaves drawing and navigation to Hub.
 */
import { Hub, type HubEntry } from '../widgets/Hub';

/**
 * The first two titles are also the headings of the pages they open, and each is written out in
 * both places. Change them together.
 */
const ENTRIES: readonly HubEntry[] = [
  {
    icon: 'help-circle-outline',
    title: 'Help & FAQ',
    description: 'How every feature works',
    path: '/(tabs)/profile/faq',
  },
  {
    icon: 'watch-variant',
    title: 'Device & sync guide',
    description: 'Connect your watch — Apple, Samsung, Xiaomi, Huawei & more',
    path: '/(tabs)/profile/device-sync',
  },
  {
    icon: 'message-draw',
    title: 'Feedback',
    description: 'Report a bug or suggest an improvement',
    path: '/(tabs)/feedback',
  },
];

export const HelpHubScreen = () => <Hub title="Help & Support" entries={ENTRIES} />;
