/*
 * Mounts the sheet that shares a run as an image, with one fixed run to draw. The button hands the
 * run to the sheet as its post, and closing puts null back, so the same run can be opened again.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';

import { ShareRunImageSheet } from '../../src/social/shareImage/ShareRunImageSheet';
import type { SharedRun } from '../../src/social/shareImage/records';
import { AppDialogHost } from '@/shell/dialog/AppDialogHost';
import { Button } from '@/shell/widgets/Button';

/**
 * The figures agree with one another: 5575 s over 16.02 km is 348 s per km.
 */
const run: SharedRun = {
  username: 'ana',
  runDate: '2026-05-03',
  runType: 'long',
  environment: 'outdoor',
  distanceKm: 16.02,
  durationS: 5575,
  paceSPerKm: 348,
  avgHr: 148.4,
  elevationGainM: 84,
  elevationProfile: [181, 183, 190, 204, 199, 188, 185, 192, 187, 181],
  mapPreview: { status: 'ready', url: '/way.svg' },
  route: Array.from({ length: 80 }, (_, index) => {
    // Goes once around in 80 steps; index 20 gives a quarter turn and the point 41.888, -87.63.
    const turn = (index / 80) * 2 * Math.PI;
    return [41.88 + 0.01 * Math.sin(turn) + 0.002 * Math.sin(3 * turn), -87.63 + 0.02 * Math.cos(turn)];
  }),
  splits: [352, 349, 345, 350, 341, 338, 347, 355, 360, 349, 344, 342, 351, 349, 340, 333],
  prKinds: ['longest_run'],
  raceDeltaS: null,
  raceTargetTimeS: null,
};

function Page() {
  const [post, setPost] = useState<SharedRun | null>(null);
  return (
    <>
      <AppDialogHost />
      <Button label="Share as image" onPress={() => setPost(run)} />
      <ShareRunImageSheet post={post} onClose={() => setPost(null)} />
    </>
  );
}

createRoot(document.getElementById('root')!).render(<Page />);
