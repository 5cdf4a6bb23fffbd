import { defineTable } from '../../table';

interface CoachProfile {
  id: string;
  personId: number;
  coachingId: string;
  isAcceptingClients: boolean;
}

interface CoachLink {
  id: string;
  coachId: number;
  clientId: number;
  /** Pending until the coach has answered. */
  status: 'pending' | 'active';
  /** The client lets this coach see targets, the last week and the weight's trend, never single meals. */
  sharesNutrition?: boolean;
}

export const coachProfiles = defineTable<CoachProfile>('coachProfiles', String);
export const coachLinks = defineTable<CoachLink>('coachLinks', String);
