import type { LocalDate } from '@/core/localDate';

import type { DaySummary, GoalChanges, NutritionGoal } from '../goalRecords';
import type {
  Food,
  MealTemplate,
  RecentFood,
  Recipe,
  SavedMeal,
  SavedMealFields,
  TemplateFields,
} from '../foodRecords';
import type {
  CoachSetup,
  IntakeHistoryDay,
  NutritionCoaching,
  NutritionReview,
  NutritionSharing,
  WeightEntry,
} from '../coachRecords';
import type { Days } from './days';
import type { Meal, MealChanges, MealDraft, MealSlot } from '../records';

/** What the server answers as a whole. Before that, null and an empty list say nothing: ask `known`. */
export interface Answers {
  /** Null for somebody who has no targets. */
  goal: NutritionGoal | null;
  coaching: NutritionCoaching | null;
  review: NutritionReview | null;
  /** Newest first. */
  weights: readonly WeightEntry[];
  /** The sections of the diary, in their order. */
  slots: readonly MealSlot[];
  savedMeals: readonly SavedMeal[];
  templates: readonly MealTemplate[];
  recipes: readonly Recipe[];
  /** Some answer has come, if only as the device keeps it. */
  known: Readonly<Partial<Record<Exclude<keyof Answers, 'known'>, true>>>;
}

/** The day that was asked for last. Before it is known, `meals` and `summary` have only what this device knows of it. */
export interface ShownDay {
  /** With all others that have been looked at; for `eatenOn`. */
  days: Days;
  mealsDate: LocalDate | null;
  /** Those of `mealsDate`, in the order in which they were logged. What waits for the server is among them. */
  meals: readonly Meal[];
  /** False while only what was logged on this device is there: nobody knows whether it is all. */
  areMealsKnown: boolean;
  /** Of `mealsDate`, with what waits for the server; null until something is known of it. */
  summary: DaySummary | null;
  /** The meals of `mealsDate` are on their way. */
  isLoading: boolean;
}

export interface NutritionState extends Answers, ShownDay {}

/** They resolve once the device keeps the change, with or without reception. `id` may be a meal's `clientId`. */
export interface MealActions {
  addMeal(draft: MealDraft): Promise<void>;
  updateMeal(id: string, changes: MealChanges): Promise<void>;
  deleteMeal(id: string): Promise<void>;
  setWater(date: LocalDate, glasses: number): Promise<void>;
}

export interface DayActions {
  /** Brings what is known of a day to `meals` and `summary`, at once. The fetches do so too. */
  showDay(date: LocalDate): void;
  /** Never rejects. */
  fetchMeals(date: LocalDate): Promise<void>;
  /** Gets the meals of a day without showing it. Never rejects. */
  readMeals(date: LocalDate): Promise<void>;
  fetchSummary(date: LocalDate): Promise<void>;
  /**
   * After a change of the goal: a day of training or fasting, and one that is over, have targets of their own, which
   * follow from it, and the weeks are judged by them. Never rejects.
   */
  renewTargets(): Promise<void>;
  /** To the same day, unless told otherwise. */
  copyMeal(id: string, to?: { date?: LocalDate }): Promise<void>;
  /** Gives the number of copied meals. */
  copyDay(from: LocalDate, to: LocalDate): Promise<number>;
}

/** Reads show what the device keeps at once, and reject when there is neither that nor an answer. */
export interface TargetActions {
  fetchGoal(): Promise<void>;
  /** Changes the daily targets, or what they are reckoned from. */
  updateGoal(fields: GoalChanges): Promise<void>;
  /** Lets the server work them out from the profile, and shows them. */
  recalculateGoal(): Promise<void>;
  fetchSharing(): Promise<NutritionSharing>;
  setSharing(share: boolean): Promise<void>;
}

export interface CoachActions {
  fetchCoaching(): Promise<void>;
  setupCoaching(setup: CoachSetup): Promise<void>;
  checkIn(): Promise<void>;
  disableCoaching(): Promise<void>;
  fetchReview(): Promise<void>;
  fetchWeights(days?: number): Promise<void>;
  /** For today, unless told otherwise. Resolves once the device keeps it, with or without reception. */
  logWeight(weightKg: number, date?: LocalDate): Promise<void>;
  /** The days that have meals, oldest first. */
  fetchHistory(days?: number): Promise<IntakeHistoryDay[]>;
}

export interface SectionActions {
  fetchSlots(): Promise<void>;
  createSlot(fields: Pick<MealSlot, 'name' | 'icon'>): Promise<void>;
  updateSlot(id: string, changes: Partial<Pick<MealSlot, 'name' | 'icon' | 'sort_order'>>): Promise<void>;
  deleteSlot(id: string): Promise<void>;
  /** Shows the new order at once; it is the old one again when the server refuses it. */
  reorderSlots(ids: readonly string[]): Promise<void>;
}

export interface VaultActions {
  fetchSavedMeals(): Promise<void>;
  /** Resolves once the device keeps it, with or without reception. */
  createSavedMeal(fields: SavedMealFields): Promise<SavedMeal>;
  updateSavedMeal(id: string, fields: SavedMealFields): Promise<void>;
  deleteSavedMeal(id: string): Promise<void>;
  fetchTemplates(): Promise<void>;
  createTemplate(fields: TemplateFields): Promise<void>;
  updateTemplate(id: string, changes: { name: string }): Promise<void>;
  deleteTemplate(id: string): Promise<void>;
  fetchRecipes(): Promise<void>;
  /** A recipe without an id is a new one. */
  saveRecipe(recipe: Pick<Recipe, 'name' | 'servings' | 'ingredients'> & { id?: string }): Promise<void>;
  deleteRecipe(id: string): Promise<void>;
}

/** `onFoods` gets what the device keeps, at once, then the server's answer. They reject when there is neither. */
export interface FoodActions {
  searchFoods(query: string, onFoods: (foods: Food[]) => void): Promise<void>;
  /** Null for a product that the database doesn't know. */
  lookupBarcode(code: string): Promise<Food | null>;
  fetchRecentFoods(onFoods: (foods: RecentFood[]) => void): Promise<void>;
}

export type NutritionActions = MealActions &
  DayActions &
  TargetActions &
  CoachActions &
  SectionActions &
  VaultActions &
  FoodActions;

export type NutritionStore = NutritionState & NutritionActions;
