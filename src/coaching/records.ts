import { read } from '@/core/fields';

/** A coach as the search lists them. */
export interface CoachSearchResult {
  id: number;
  username: string;
  displayName: string;
  avatarUrl?: string | null;
}

/** One day of a plan, with the exercises of its workout. */
export interface PlanDay {
  id: string;
  /** Often empty: the week and the day say which one it is. */
  name: string;
  weekNumber: number;
  dayNumber: number;
  exercises: { id: string; exerciseDetail?: { name?: string | null } | null }[];
}

/** The plan that a coach wrote for the viewer. */
export interface ActivePlan {
  planDetail: { title: string; days: PlanDay[] };
}

/** What somebody who coaches others has. */
export interface CoachProfile {
  /** What a client names to be coached by them. */
  coachingId: string;
  username: string;
  isAcceptingClients: boolean;
}

export function coachProfileFrom(answer: object): CoachProfile {
  const { text, flag } = read(answer);
  return {
    coachingId: text('coachingId'),
    username: text('username'),
    isAcceptingClients: flag('isAcceptingClients'),
  };
}
