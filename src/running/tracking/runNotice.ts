import { formatDuration, kilometres } from '@/core/format';
import { runNotification } from '@/native/runNotification';

import { formatPace } from '../format';
import { averagePace } from './averagePace';
import type { LiveRunState } from './liveRunState';

const EVERY_MS = 5000;

/** The figures that stand in the phone's notification. */
export function noticeBody(run: Pick<LiveRunState, 'elapsedS' | 'distanceM' | 'guide' | 'stepIndex'>): string {
  const pace = averagePace(run.distanceM, run.elapsedS);
  const figures = [
    kilometres(run.distanceM),
    formatDuration(run.elapsedS),
    pace ? `${formatPace(pace)} avg` : '— avg pace',
  ];
  const step = run.guide[run.stepIndex];
  return figures.join('  •  ') + (step ? `\nNow: ${step.label}` : '');
}

/** Keeps the notification up to date, at most every five seconds unless it is told to. */
export function createRunNotice(now: () => number) {
  let lastShownMs = 0;
  return async (label: string, run: LiveRunState, state: 'running' | 'paused', force = false): Promise<void> => {
    const asked = now();
    if (!runNotification || (!force && asked - lastShownMs < EVERY_MS)) return;
    const title = `${label} ${state === 'paused' ? 'paused' : 'in progress'}`;
    try {
      if (await runNotification.update(title, noticeBody(run), run.elapsedS, state === 'running')) lastShownMs = asked;
    } catch {
      // The run itself goes on.
    }
  };
}
