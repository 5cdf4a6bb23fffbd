/**
 * Turns a readiness score into one of four bands, each with its label and its advice for running
 * and lifting. The lower bounds in the table are the one source of the limits, which the scoring
 * also reads for its cap and its worn-out check.
 */
export type Band = 'green' | 'neutral' | 'amber' | 'red';

interface Advice {
  action: string;
  note: string;
}

/** What each band is called and what it means for the day. */
export const ADVICE: Record<Band, { from: number; label: string; running: Advice; lifting: Advice }> = {
  green: {
    from: 80,
    label: 'Primed',
    running: { action: 'push', note: 'Well recovered. Hard running will pay off today.' },
    lifting: { action: 'go_heavy', note: 'A good day for your heavy sets.' },
  },
  neutral: {
    from: 60,
    label: 'Ready',
    running: { action: 'as_planned', note: 'Run what you have planned.' },
    lifting: { action: 'as_planned', note: 'Lift what you have planned, and leave a rep in the tank.' },
  },
  amber: {
    from: 40,
    label: 'Strained',
    running: { action: 'go_easier', note: 'Keep it short and easy. The hard session can wait a day.' },
    lifting: { action: 'go_lighter', note: 'Take some weight off, or do a set less.' },
  },
  red: {
    from: 0,
    label: 'Drained',
    running: { action: 'recover', note: 'Your body asks for rest. A walk is plenty today.' },
    lifting: { action: 'recover', note: 'Leave the weights alone today. Stretch, eat and sleep.' },
  },
};

/**
 * The first match wins, so the table must stay ordered from the highest bound down: 79 misses 80
 * and lands on neutral.
 */
export const bandOf = (score: number): Band =>
  (Object.keys(ADVICE) as Band[]).find((band) => score >= ADVICE[band].from) ?? 'red';
