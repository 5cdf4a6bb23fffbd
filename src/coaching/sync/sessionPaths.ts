export const SESSIONS_PATH = '/api/coaching/sessions/';
export const MY_SESSIONS_PATH = '/api/coaching/my-sessions/';

/** So many of the appointments that have passed come at first, from a server that can count them. */
export const LATEST_PAST = 20;

export const sessionPath = (sessionId: string): string => `${SESSIONS_PATH}${encodeURIComponent(sessionId)}/`;

export const sessionExercisePath = (sessionId: string, exerciseId: string): string =>
  `${sessionPath(sessionId)}exercises/${encodeURIComponent(exerciseId)}/`;

export const livePath = (sessionId: string): string => `${sessionPath(sessionId)}live/`;
