/*
 * Lists the fitness pages of the profile as data and leaves drawing and navigation to Hub.
 */
import { Hub, type HubEntry } from '../widgets/Hub';

/**
 * The help sends readers to "Edit Fitness Profile" and "My Progress" by these titles, so a new
 * title here needs new wording there. An entry may do without a description, as Running does.
 */
const ENTRIES: readonly HubEntry[] = [
  {
    icon: 'account-edit-outline',
    title: 'Edit Fitness Profile',
    description: 'Weight, height, goals and training details',
    path: '/(tabs)/profile/edit',
  },
  {
    icon: 'chart-line',
    title: 'My Progress',
    description: 'Lifting, running and bodyweight trends',
    path: '/coaching/progress',
  },
  { icon: 'run', title: 'Running', path: '/running' },
  {
    icon: 'food-apple',
    title: 'Nutrition & Macros',
    description: 'Track meals and daily macro goals',
    path: '/(tabs)/nutrition',
  },
  { icon: 'note-text-outline', title: 'Notes', path: '/(tabs)/notes' },
];

export const FitnessHubScreen = () => <Hub title="Fitness" entries={ENTRIES} />;
