export const SESSIONS_PATH = '/api/coaching/sessions/';

export const sessionPath = (sessionId: string): string => `${SESSIONS_PATH}${encodeURIComponent(sessionId)}/`;

export const sessionExercisePath = (sessionId: string, exerciseId: string): string =>
  `${sessionPath(sessionId)}exercises/${encodeURIComponent(exerciseId)}/`;
