import type { PlanDay } from '../planRecords';

/** The server doesn't store what kind of day it is. "Trunk" is no run, "Long run" is one. */
export const isCardioDay = ({ name, notes }: Pick<PlanDay, 'name' | 'notes'>): boolean =>
  /\brun|cardio/i.test(name) || /cardio/i.test(notes);

export interface CardioTargets {
  durationMin: string;
  distanceKm: string;
  paceNote: string;
  notes: string;
}

/** "45 min · 8 km · Pace: easy", and what else was typed on a line of its own: an exercise has no other place for it. */
export function cardioNotes({ durationMin, distanceKm, paceNote, notes }: CardioTargets): string {
  const targets = [
    durationMin && `${durationMin} min`,
    distanceKm && `${distanceKm} km`,
    paceNote && `Pace: ${paceNote}`,
  ];
  return [targets.filter(Boolean).join(' · '), notes].filter(Boolean).join('\n');
}
