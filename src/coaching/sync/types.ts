import type { ActivePlan, CoachingExerciseResult, CoachingPlan, TrainerNote } from '../planRecords';
import type {
  NutritionProgress,
  ProgressExerciseSummary,
  ProgressHistoryPoint,
  ProgressSuggestion,
  RunningProgress,
  WeightProgress,
} from '../progressRecords';
import type { ClientLink, CoachLink, CoachProfile, CoachSearchResult } from '../records';
import type {
  CoachingSession,
  LiveSession,
  NewSession,
  SessionChanges,
  SessionExerciseChanges,
  SetLog,
} from '../sessionRecords';

/** What the server answers as a whole. Null and an empty list mean nothing before `known` says so. */
export interface CoachingAnswers {
  /** Null for somebody who coaches nobody. */
  myCoachProfile: CoachProfile | null;
  /** Whom the viewer coaches, and who asks for it. */
  clients: readonly ClientLink[];
  /** Who coaches the viewer, and whom the viewer has asked. */
  myCoaches: readonly CoachLink[];
  /** Those that the viewer wrote, newest first. */
  myPlans: readonly CoachingPlan[];
  /** The one that a coach gave the viewer. */
  activePlan: ActivePlan | null;
  /** Newest first. */
  myCoachNotes: readonly TrainerNote[];
  /** Those that the viewer coaches, by time. What waits for the server is among them. */
  coachSessions: readonly CoachingSession[];
  /** Those that the viewer attends as a client: of what has passed only the latest, unless the server gives all. */
  mySessions: readonly CoachingSession[];
}

export interface CoachingState extends CoachingAnswers {
  /**
   * True once there is an answer, if only as the device keeps it; false when it was asked for in vain, so that the screen
   * offers another try. Until then it is on its way.
   */
  known: Readonly<Partial<Record<keyof CoachingAnswers, boolean>>>;
  /** All that the viewer has ever attended, for those who scroll that far; null until then. */
  earlierSessions: readonly CoachingSession[] | null;
  /** `coachSessions` also holds those that were long ago. */
  knowsEarlierCoachSessions: boolean;
}

/** None of these rejects: without an answer all stays as it is known. */
export interface CoachingLoads {
  loadMyCoachProfile(): Promise<void>;
  loadClients(): Promise<void>;
  loadMyCoaches(): Promise<void>;
  loadMyPlans(): Promise<void>;
  loadActivePlan(): Promise<void>;
  loadMyCoachNotes(): Promise<void>;
  loadCoachSessions(): Promise<void>;
  loadMySessions(): Promise<void>;
}

export interface EarlierLoads {
  /** This and the next one reject without an answer. */
  loadEarlierSessions(): Promise<void>;
  loadEarlierCoachSessions(): Promise<void>;
}

export interface LinkActions {
  /** Makes the viewer a coach. */
  generateCoachingId(): Promise<CoachProfile>;
  /** Shows at once, and reaches the server as soon as it can. */
  setCoachAcceptingClients(isAccepting: boolean): Promise<void>;
  /** Coaches by user name. Also answers somebody who is still signing up. */
  findCoaches(query: string): Promise<CoachSearchResult[]>;
  /** Asks a coach to take the viewer as a client. */
  linkByUsername(coachUsername: string): Promise<void>;
  /** Answers somebody who would like to be coached. */
  respondToLink(linkId: string, action: 'accept' | 'decline'): Promise<void>;
}

export interface NewPlanDay {
  weekNumber: number;
  dayNumber: number;
  name: string;
  notes: string;
}

export interface NewPlanExercise {
  /** Its place in the day, counted from 0. */
  order: number;
  sets: number;
  reps: number;
  weightKg: number;
  restSec: number;
  notes: string;
}

type ShowExercises = (kept: readonly CoachingExerciseResult[]) => void;

/** These need a connection, and reject without one. */
export interface PlanActions {
  createPlan(title: string, description: string, durationWeeks: number): Promise<CoachingPlan>;
  /** Takes the place of the plan that the client follows. */
  assignPlan(planId: string, clientId: number): Promise<void>;
  /** The days of one of `myPlans`. */
  loadPlanDays(planId: string): Promise<void>;
  addPlanDay(planId: string, day: NewPlanDay): Promise<void>;
  addPlanExercise(
    planId: string,
    dayId: string,
    exercise: CoachingExerciseResult,
    targets: NewPlanExercise,
  ): Promise<void>;
  /**
   * By name or muscle group; an empty query lists all. `show` gets what the device keeps of them, which has to do without
   * reception.
   */
  searchExercises(query: string, scope: 'all' | 'mine', show?: ShowExercises): Promise<CoachingExerciseResult[]>;
  /** So that exercises can be added where there is no reception. Never rejects. */
  keepExercises(): Promise<void>;
  /** Makes a workout from a day of the plan, and gives its id. */
  logPlanDay(dayId: string): Promise<string>;
}

/** They show at once, resolve when the device keeps the change, and reach the server in their order. */
export interface SessionEdits {
  updateSession(sessionId: string, changes: SessionChanges): Promise<void>;
  deleteSession(sessionId: string): Promise<void>;
  startLiveSession(sessionId: string): Promise<void>;
  /** Saves what was logged as a workout of the client. */
  endLiveSession(sessionId: string): Promise<void>;
  /** Clears all logged sets and starts the clock anew. */
  restartSession(sessionId: string): Promise<void>;
  /** The last one, unless `planned` says otherwise. */
  addSessionExercise(
    sessionId: string,
    exercise: Pick<CoachingExerciseResult, 'id' | 'name'>,
    planned?: SessionExerciseChanges,
  ): Promise<void>;
  updateSessionExercise(sessionId: string, exerciseId: string, changes: SessionExerciseChanges): Promise<void>;
  removeSessionExercise(sessionId: string, exerciseId: string): Promise<void>;
  /** Logs a set, corrects it or takes it back. */
  logSessionSet(sessionId: string, exerciseId: string, set: SetLog): Promise<void>;
}

export interface SessionActions extends SessionEdits {
  /** Books one appointment or a series. Needs a connection, and rejects without one. */
  createSession(session: NewSession): Promise<void>;
  /** The session as it takes place. Who follows it asks again every few seconds. */
  getLiveSession(sessionId: string): Promise<LiveSession>;
}

/** Of the viewer, or of one of their clients. All reject without an answer. */
export interface ProgressActions {
  loadProgressExercises(clientId?: number): Promise<ProgressExerciseSummary[]>;
  /** Oldest first. */
  loadProgressHistory(exerciseId: string, clientId?: number): Promise<ProgressHistoryPoint[]>;
  loadProgressSuggestion(exerciseId: string, clientId?: number): Promise<ProgressSuggestion>;
  loadWeightProgress(clientId?: number): Promise<WeightProgress>;
  loadRunningProgress(clientId?: number): Promise<RunningProgress>;
  loadNutritionProgress(clientId?: number): Promise<NutritionProgress>;
}

export interface CoachingActions
  extends CoachingLoads, EarlierLoads, LinkActions, PlanActions, SessionActions, ProgressActions {}

export type CoachingStore = CoachingState & CoachingActions;
