/*
 * Checks for each tab option that the profile's menu or the Fitness screen links to it when the
 * bar doesn't. Both are rendered together, so either may supply the link.
 */
import { render, screen } from '@testing-library/react';

import { NAV_TAB_OPTIONS, type NavTabKey } from '@/core/navPrefs/layout';
import { useNavPrefsStore } from '@/core/navPrefs/store';

import { FitnessHubScreen } from '../../help/screens/FitnessHubScreen';
import { ProfileMenu } from './ProfileMenu';

jest.mock('expo-router', () => ({ useRouter: () => ({}) }));

/**
 * Tabs whose row in Fitness has another name than their label in the bar.
 */
const NAMES_IN_FITNESS: Partial<Record<NavTabKey, string>> = {
  progress: 'My Progress',
  nutrition: 'Nutrition & Macros',
};

test.each(NAV_TAB_OPTIONS)(
  'leads to $label, directly or by Fitness, when it has no button in the bar',
  ({ key, label }) => {
    // The bar holds one tab, and never the one under test.
    const other = key === 'notes' ? 'feed' : 'notes';
    useNavPrefsStore.setState({ tabs: [other] });
    render(
      <>
        <ProfileMenu />
        <FitnessHubScreen />
      </>,
    );
    expect(screen.getAllByRole('link', { name: NAMES_IN_FITNESS[key] ?? label })).not.toHaveLength(0);
  },
);
