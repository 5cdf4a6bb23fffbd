import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';

import type { HomePanelPrefs } from './panels';

const KIND = 'home.panels';

/** Gives the choice to the profile, for the person's other devices. Only the latest one counts. */
export const savePanels = defineAction<HomePanelPrefs, unknown>(KIND, {
  strategy: 'replace',
  dedupeKey: () => KIND,
  // Home shows the device's own copy.
  change: (shown) => shown,
  async send({ order, hidden }) {
    await client.patch('/api/me/', { homePanels: { order, hidden } });
  },
});
