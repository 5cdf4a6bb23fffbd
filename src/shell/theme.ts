/** Every colour, size and time of the app. Screens take them from here and name none of their own. */
export const color = {
  ground: '#0d0d0d',
  card: '#141414',
  raised: '#1a1a1a',
  control: '#242424',
  high: '#2c2c2c',
  line: '#222222',
  divider: '#262626',
  outline: '#333333',
  text: '#f0f0f0',
  soft: '#aaaaaa',
  muted: '#888888',
  faint: '#555555',
  accent: '#C8FF00',
  accentPressed: '#A0CC00',
  accentDim: '#8ab300',
  accentGround: '#1f2e00',
  accentLine: '#4a6600',
  onAccent: '#000000',
  good: '#4ade80',
  goodGround: '#14331c',
  warn: '#fbbf24',
  warnGround: '#2a2410',
  syncGround: '#12210f',
  bad: '#f87171',
  badGround: '#2a1414',
  danger: '#c62828',
  onDanger: '#ffffff',
  info: '#60a5fa',
  like: '#FF4D67',
  weight: '#5b34a3',
  scrim: 'rgba(0, 0, 0, 0.65)',
  calendarScrim: 'rgba(0, 0, 0, 0.70)',
  celebrationScrim: 'rgba(0, 0, 0, 0.82)',
  photoScrim: 'rgba(0, 0, 0, 0.96)',
  smoke: 'rgba(0, 0, 0, 0.58)',
  /** Over what is being pressed, which grows one step lighter. */
  pressed: 'rgba(255, 255, 255, 0.07)',
  transparent: 'transparent',
} as const;

/** Plans, lists and statistics. */
export const runTypeColor = {
  easy: '#4ade80',
  tempo: '#fbbf24',
  interval: '#f87171',
  long: '#60a5fa',
  race: '#C8FF00',
  walk: '#2dd4bf',
} as const;

/** What the plan has on days without a run. */
export const planDayColor = { strength: '#4a3a20', strengthText: '#c9a86a', rest: '#1e1e1e' } as const;
/** What a week of the plan is for. */
export const planPhaseColor = {
  'race week': { text: color.accent, ground: '#1e2408', line: '#3a4a14' },
  taper: { text: color.info, ground: '#101a2a', line: '#1e3a5a' },
  recovery: { text: color.good, ground: '#0e2214', line: '#1e4a2a' },
  other: { text: '#999999', ground: '#1e1e1e', line: '#2a2a2a' },
} as const;

/** Feed cards, routes and shared pictures. */
export const runAccentColor = {
  easy: '#C8FF00',
  tempo: '#FFB020',
  interval: '#FF5C5C',
  long: '#53D8FF',
  race: '#C77DFF',
  walk: '#2dd4bf',
} as const;

/** What a runner can give the sticker of a run, and what keeps it legible on any photo. */
export const stickerColor = {
  lime: color.accent,
  cyan: runAccentColor.long,
  orange: runAccentColor.tempo,
  purple: runAccentColor.race,
  white: '#FFFFFF',
  black: '#111111',
  start: '#35d07f',
  finish: '#ef5350',
  darkHalo: 'rgba(0,0,0,0.55)',
  lightHalo: 'rgba(255,255,255,0.85)',
  shadow: 'rgba(0,0,0,0.75)',
  pill: 'rgba(0,0,0,0.45)',
} as const;

/** The sky of a snapshot. */
export const skyColor = { day: color.accent, night: '#9ab4ff' } as const;
export const readinessColor = { green: '#C8FF00', neutral: '#8BC34A', amber: '#FFC107', red: '#F44336' } as const;
/** How good a new password is. */
export const passwordColor = {
  tooShort: '#ff6b6b',
  weak: '#ff9f43',
  okay: color.warn,
  good: color.accentDim,
  strong: color.accent,
} as const;
/** From little body fat to much. */
export const bodyFatColor = {
  veryLean: '#00c853',
  athletic: '#76c442',
  fit: color.accent,
  average: '#ffc107',
  aboveAverage: '#ff7043',
  high: '#f44336',
} as const;
export const tierColor = {
  dawn: '#fbbf24',
  ridge: '#4ade80',
  summit: '#60a5fa',
  zenith: '#C77DFF',
  horizon: '#C8FF00',
} as const;
/** Coaching sessions. As a fill they carry black text. */
export const sessionColor = { upcoming: '#C8FF00', live: '#ff3333', completed: '#4CAF50', no_show: '#f44' } as const;
/** Behind a set that a client has done. */
export const doneSetGround = '#0f1a0f';
/** How an exercise goes, compared with the last time, and a session that is lighter on purpose. */
export const liftingColor = { better: '#4CAF50', worse: '#ff5555', deload: '#ffb020' } as const;
export const macroColor = { protein: '#ef5350', carbs: '#42a5f5', fat: '#ffa726' } as const;
/** What else a day's food holds; `over` is for more than somebody wants. */
export const nutrientColor = {
  fiber: '#4ade80',
  sugar: '#f472b6',
  saturatedFat: '#fbbf24',
  sodium: '#94a3b8',
  potassium: '#a78bfa',
  calcium: '#e2e8f0',
  iron: '#f87171',
  over: '#ff6b6b',
} as const;
/** The grounds that notes are stored with. */
export const noteColor = ['#2E4F8F', '#223D70', '#3A4A6F', '#2F5A7A', '#383B42'] as const;
/** By which way a watch's runs arrive. */
export const syncWayColor = { auto: color.accent, strava: '#FC5200', app: '#4FC3F7' } as const;
/** Where the map itself says nothing; its style brings the others. */
export const mapColor = { ground: '#0f1216', text: '#7d848f' } as const;
export const chartColor = {
  line: color.accent,
  restingBar: '#2a2f18',
  slowerSplit: '#3a4a14',
  quietBar: '#2e2e2e',
} as const;
/** The days of a week in which somebody eats more on some than on others. */
export const eatingDayColor = {
  normal: color.control,
  light: '#3a3a1a',
  fast: color.accent,
  custom: macroColor.carbs,
  training: macroColor.carbs,
} as const;
/** A day on which nothing, one, two or three of three things were done. */
export const heatColor = ['#1e1e1e', '#3a4a00', color.accentDim, color.accent] as const;
/** Grounds of exercise tiles that have no picture. */
export const initialsColor = ['#243312', '#25303a', '#35253c', '#3a2d20', '#203737'] as const;
/** The tab on the workout player's panel, and what rests there. */
export const playerPanelColor = { tab: '#1e1e1e', tabLine: '#2a2a2a', resting: '#777777' } as const;

export const space = { xs: 4, s: 8, m: 12, l: 16, xl: 24, xxl: 32, xxxl: 48 } as const;
export const radius = { mark: 3, tag: 6, field: 10, tile: 11, inner: 12, card: 16, sheet: 20, pill: 999 } as const;
/** What cards lie on. `Card` has it already; this is for rows of long lists, which draw themselves. */
export const surface = {
  card: { borderRadius: radius.card, backgroundColor: color.card },
  raised: { borderRadius: radius.card, backgroundColor: color.raised },
} as const;
export const size = {
  /** While running. */
  buttonHuge: 64,
  buttonLarge: 52,
  buttonMedium: 44,
  buttonSmall: 36,
  headerButton: 38,
  touch: 44,
  field: 56,
  iconLarge: 24,
  iconMedium: 20,
  iconSmall: 16,
} as const;
/** Only for what floats over scrolling content, and for the one lit button of the tab bar. */
export const shadow = {
  floating: '0px 8px 24px rgba(0, 0, 0, 0.8)',
  lit: '0px 0px 15px rgba(200, 255, 0, 0.26)',
} as const;
export const duration = { fast: 160, base: 200, slow: 320 } as const;
export const disabledOpacity = 0.4;
/** In a wide window the app stands centred, as wide as a phone. */
export const maxAppWidth = 430;

const figureFace = { fontFamily: 'BarlowSemiCondensed', fontWeight: 'normal' } as const;
const figure = { ...figureFace, fontVariant: ['tabular-nums' as const] };

export const type = {
  /** The one number of a live run. */
  figureXXL: { ...figure, fontSize: 104, lineHeight: 104 },
  figureXL: { ...figure, fontSize: 56, lineHeight: 56 },
  figureL: { ...figure, fontSize: 40, lineHeight: 44 },
  figureM: { ...figure, fontSize: 28, lineHeight: 32 },
  figureS: { ...figure, fontSize: 20, lineHeight: 24 },
  title: { ...figureFace, fontSize: 28, lineHeight: 32 },
  head: { ...figureFace, fontSize: 20, lineHeight: 24 },
  body: { fontSize: 15, lineHeight: 22, fontWeight: '400' },
  bodyStrong: { fontSize: 15, lineHeight: 22, fontWeight: '500' },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '400' },
  caption: { fontSize: 12, lineHeight: 16, fontWeight: '400' },
  over: { fontSize: 11, lineHeight: 16, fontWeight: '700', letterSpacing: 0.8, textTransform: 'uppercase' },
  actionLarge: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  actionMedium: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  actionSmall: { fontSize: 13, lineHeight: 18, fontWeight: '700' },
} as const;
export type TypeName = keyof typeof type;
