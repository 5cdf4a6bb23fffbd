/** What a coach and a client meet for. */
export const SESSION_TYPES = ['strength', 'cardio', 'hiit', 'mobility', 'flexibility', 'assessment', 'other'] as const;
export type SessionType = (typeof SESSION_TYPES)[number];

export const SESSION_STATUSES = ['upcoming', 'live', 'completed', 'cancelled', 'no_show'] as const;
export type SessionStatus = (typeof SESSION_STATUSES)[number];
