import { color, runAccentColor, runTypeColor } from '../theme';

export interface Piece {
  /** From the screen's left edge. */
  x: number;
  delay: number;
  duration: number;
  size: number;
  /** How far it swings to each side, and how often. */
  sway: number;
  wobbles: number;
  /** Degrees. */
  spin: number;
  color: string;
  isRound: boolean;
}

const COUNT = 36;
const colors = [
  color.accent,
  runTypeColor.walk,
  color.info,
  color.warn,
  color.bad,
  runAccentColor.race,
  color.good,
] as const;

export const makeConfetti = (screenWidth: number): Piece[] =>
  Array.from({ length: COUNT }, () => makePiece(screenWidth));

function makePiece(screenWidth: number): Piece {
  const random = Math.random;
  return {
    x: random() * screenWidth,
    delay: random() * 600,
    duration: 2200 + random() * 1400,
    size: 7 + random() * 6,
    sway: 20 + random() * 50,
    wobbles: 2 + random() * 3,
    spin: (360 + random() * 540) * (random() < 0.5 ? -1 : 1),
    color: colors[Math.floor(random() * colors.length)]!,
    isRound: random() < 0.3,
  };
}

export interface Place {
  /** From 0 to 1. */
  progress: number;
  x: number;
  y: number;
  /** Degrees. */
  turn: number;
  opacity: number;
}

/** Close enough together that nobody sees the corners of the way. */
const STEPS = 40;

/** The way of a piece, from above the screen to below it; its start at the left edge isn't counted. */
export const wayOf = ({ wobbles, sway, spin }: Piece, screenHeight: number): Place[] =>
  Array.from({ length: STEPS + 1 }, (_, step) => {
    const progress = step / STEPS;
    return {
      progress,
      x: Math.sin(progress * Math.PI * wobbles) * sway,
      y: -60 + progress * (screenHeight + 120),
      turn: progress * spin,
      opacity: Math.min(1, (1 - progress) / 0.2),
    };
  });
