import type * as Library from 'react-native-health-connect';

export type { RecordResult, RecordType } from 'react-native-health-connect';

/** What the app uses of react-native-health-connect. */
export type HealthConnect = Pick<
  typeof Library,
  | 'getSdkStatus'
  | 'initialize'
  | 'getGrantedPermissions'
  | 'requestPermission'
  | 'readRecords'
  | 'aggregateRecord'
  | 'requestExerciseRoute'
>;

export type RoutePointInTime = Awaited<ReturnType<HealthConnect['requestExerciseRoute']>>[number];

/** A browser has no health platform: the server plays a phone with a watch there, and the app asks the questions. */
export interface DemoStage {
  get(path: string): Promise<unknown>;
  post(path: string, body: object): Promise<unknown>;
  /** Resolves with whether the person agrees. */
  ask(title: string, message: string): Promise<boolean>;
}

/** Rejects where the app was built without the platform's part of it. */
export type OpenHealthConnect = (stage: DemoStage) => Promise<HealthConnect>;
