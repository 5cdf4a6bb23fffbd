/*
 * Turns the wizard's answers into the wording of its summary: a title, a target, the training days
 * and the list of what shaped the plan. The functions don't call each other, and each one reads
 * the answers afresh.
 */
import { formatDuration } from '@/core/format';

import { RACE_DIST_LABEL } from '../../raceDistances';
import { seedOf, type WizardAnswers } from './answers';
import { ABILITIES, WEEKDAYS } from './choices';

export function summaryTitle({ goalType, raceDistanceM, raceDate }: WizardAnswers): string {
  if (goalType === 'race' && raceDistanceM) return `${RACE_DIST_LABEL[raceDistanceM]} · ${raceDate}`;
  return goalType === 'beginner' ? 'Learning to run, week by week' : 'Building fitness, week over week';
}

export function targetText({ goalType, targetTimeS }: WizardAnswers): string | null {
  if (goalType !== 'race') return null;
  return targetTimeS ? `Goal: finish in ${formatDuration(targetTimeS)}` : 'Goal: finish strong — no time pressure';
}

/**
 * The filter walks the weekdays, so chosen days [4, 0] are named in week order, entry 0 before
 * entry 4.
 */
export const daysText = ({ isAnyDay, chosenDays }: WizardAnswers): string =>
  isAnyDay
    ? 'Kavel places your sessions: hard days spaced out, long run by the weekend.'
    : `Sessions only on ${WEEKDAYS.filter((_, day) => chosenDays.includes(day)).join(', ')}.`;

/** What of the answers goes into the plan; empty when there is nothing to go by. */
export function tunedTexts(answers: WizardAnswers): string[] {
  const { currentInjuries, pastInjuries } = answers;
  const ability = ABILITIES.find(({ key }) => key === answers.ability);
  const lines: string[] = [];
  // A seed wins over the stated ability, so at most one line about paces appears.
  if (seedOf(answers) !== null) lines.push('✓ Paces calibrated from your recent effort');
  else if (ability) lines.push(`✓ Paces start from your ${ability.label.toLowerCase()} level`);
  // Current injuries hide the line about past ones.
  if (currentInjuries.length > 0) {
    lines.push(`✓ Volume held steady while your ${currentInjuries.join(', ')} recovers`);
  } else if (pastInjuries.length > 0) lines.push("✓ Gentle volume growth after last year's injuries");
  return lines.length > 0 ? [...lines, '✓ Re-planned every week from the runs you actually do'] : [];
}
