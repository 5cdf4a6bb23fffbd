import { color } from '@/shell/theme';

// Lanes of a running track seen from its bend, all around one point far below the picture.
const CENTRE = { x: 445, y: 625 };
/** How high each line between two lanes rises above that point. */
const LANE_LINES = [272.8, 317.3, 365.8, 418.8, 476.3, 538.3, 604.3, 674.8, 750];

/** `opacities` by how far along the gradient they lie, in percent. */
const stops = (of: string, opacities: Record<number, number>) =>
  Object.entries(opacities)
    .map(([at, opacity]) => `<stop offset="${at}%" stop-color="${of}" stop-opacity="${opacity}"/>`)
    .join('');

const lines = LANE_LINES.map(
  (height) => `<ellipse cx="${CENTRE.x}" cy="${CENTRE.y}" rx="${(height * 1.1).toFixed(1)}" ry="${height}"/>`,
).join('');

const ALONG_LANE = 'A492 447.3 0 0 1 520 182.6';
// Light without a blur filter, which phones draw slowly or not at all: ever wider strokes, each hardly visible.
const glow = [56, 62, 68, 74, 80, 86, 92, 100, 108, 116, 126, 136]
  .map((width) => `<path d="M88 317.4${ALONG_LANE}" stroke-width="${width}"/>`)
  .join('');

export const DRAWING = { width: 412, height: 514 } as const;

/** The lit lane at its starting line, as the markup of a picture without text. */
export const laneDrawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 -100 ${DRAWING.width} ${DRAWING.height}" fill="none">
<defs>
<linearGradient id="lines" gradientUnits="userSpaceOnUse" x1="0" y1="-60" x2="0" y2="404">
${stops(color.text, { 0: 0, 17: 0.09, 32: 0.18, 45: 0.26, 57: 0.29, 70: 0.27, 80: 0.19, 90: 0.095, 100: 0 })}
</linearGradient>
<linearGradient id="light" gradientUnits="userSpaceOnUse" x1="71" y1="334" x2="432" y2="184">
${stops(color.accent, { 0: 1, 10: 0.98, 25: 0.88, 40: 0.72, 54: 0.54, 67: 0.37, 80: 0.22, 95: 0.12, 100: 0.1 })}
</linearGradient>
</defs>
<g stroke="url(#light)" stroke-opacity="0.1" stroke-linecap="round" opacity="0.13">${glow}</g>
<g stroke="url(#lines)" stroke-width="1.5">${lines}</g>
<path d="M70.9 334.3${ALONG_LANE}" stroke="url(#light)" stroke-width="49"/>
<g stroke="${color.text}" stroke-width="3">
<path d="M46.7 322.7L84.8 357.9"/>
<path d="M88.2 34.7L119.5 97.3" stroke-opacity="0.22"/>
<path d="M56.3 137.1L92.8 191.2M42.7 232.7L82.5 279.4" stroke-opacity="0.33"/>
</g>
</svg>`;
