import { useEffect, useRef, useState } from 'react';

import { refusalOr } from '@/core/api/apiError';
import { appAlert } from '@/shell/dialog/appAlert';

import type { PlanSetupRequest } from '../../plan';
import { useRacesStore } from '../../races/store';
import { useRunningStore } from '../../store';

export const GENERATION_MESSAGES = [
  'Analyzing your recent running…',
  'Calibrating pace zones…',
  'Placing sessions on your days…',
  'Applying safe volume progression…',
  'Finalizing your plan…',
] as const;
const MESSAGE_MS = 550;
/** Time to read them all. */
const SHORTEST_MS = GENERATION_MESSAGES.length * MESSAGE_MS + 300;

const wordsFor = refusalOr('Could not create the plan. Please try again.');

interface Generation {
  request: PlanSetupRequest;
  /** Joins the runner's races as soon as the plan stands. */
  race: { eventId: string; distanceM: number | null } | null;
}

/** Has the plan made, and says meanwhile what is being done. */
export function useGeneration() {
  const setupPlan = useRunningStore((store) => store.setupPlan);
  const addRace = useRacesStore((store) => store.addRace);
  const [message, setMessage] = useState<string | null>(null);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  /** Resolves to whether the plan stands and somebody is still waiting for it. */
  const generate = async ({ request, race }: Generation): Promise<boolean> => {
    let index = 0;
    setMessage(GENERATION_MESSAGES[0]);
    const talking = setInterval(() => {
      index = Math.min(index + 1, GENERATION_MESSAGES.length - 1);
      setMessage(GENERATION_MESSAGES[index]!);
    }, MESSAGE_MS);
    try {
      const reading = new Promise((resolve) => setTimeout(resolve, SHORTEST_MS));
      await Promise.all([setupPlan(request), reading]);
      // The plan stands, with or without the race on the calendar.
      if (race) void addRace(race.eventId, race.distanceM).catch(() => {});
      return isOpen.current;
    } catch (error) {
      if (isOpen.current) appAlert('Error', wordsFor(error));
      setMessage(null);
      return false;
    } finally {
      clearInterval(talking);
    }
  };
  return { message, generate };
}
