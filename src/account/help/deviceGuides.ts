/*
 * Holds the texts of the device guide: which watch syncs in which way, and the steps to set each
 * way up. A row of DEVICE_MATRIX carries a status, and SYNC_STATUS_META turns it into the label
 * and color of a badge. SYNC_GUIDES stands apart from the rows: nothing links a brand to a guide,
 * so readers find theirs by its title. DeviceSyncScreen draws both lists in the order given here,
 * and names.test.ts checks the names that the guides use.
 */
import { syncWayColor } from '@/shell/theme';
import type { IconName } from '@/shell/widgets/Icon';

/** How the activities of a watch get here. */
export type SyncStatus = 'auto' | 'strava' | 'app';

/**
 * A status without an entry here is a type error, because satisfies asks for all of SyncStatus.
 * The entries still keep their own types and don't become unknown, so label and color can be read
 * from them. A row with the status 'strava' gets the badge "Via Strava".
 */
export const SYNC_STATUS_META = {
  auto: { label: 'Automatic', color: syncWayColor.auto },
  strava: { label: 'Via Strava', color: syncWayColor.strava },
  app: { label: 'Record in app', color: syncWayColor.app },
} as const satisfies Record<SyncStatus, unknown>;

export interface DeviceMatrixRow {
  /**
   * Also the React key of the row, so no two rows may have the same. Makers that sync alike can
   * share one, as "Coros / Polar / Suunto" do.
   */
  brand: string;
  /**
   * Names one way even where several work: Garmin is 'auto', and only its text mentions Strava.
   */
  status: SyncStatus;
  /**
   * The arrows here lead from app to app, not through menus, and names.test.ts doesn't read these
   * rows.
   */
  how: string;
}

/**
 * The row for people without a watch comes last, after all the brands.
 */
export const DEVICE_MATRIX: readonly DeviceMatrixRow[] = [
  { brand: 'Apple Watch', status: 'auto', how: 'Straight into Apple Health on your iPhone. Nothing to set up.' },
  { brand: 'Samsung Galaxy Watch', status: 'auto', how: 'Samsung Health → Health Connect (Android).' },
  { brand: 'Xiaomi / Amazfit', status: 'auto', how: 'Mi Fitness or Zepp → Health Connect (Android).' },
  {
    brand: 'Garmin',
    status: 'auto',
    how: 'Garmin Connect → Health Connect (Android) or Apple Health (iPhone). Linking Strava works too.',
  },
  { brand: 'Fitbit', status: 'auto', how: 'Fitbit app → Health Connect, on devices that support it.' },
  {
    brand: 'Huawei / Honor',
    status: 'strava',
    how: 'Huawei Health → Strava. Once Strava is linked, your runs arrive by themselves.',
  },
  {
    brand: 'Coros / Polar / Suunto',
    status: 'strava',
    how: "The maker's app → Strava. Some of them fill your phone's health store as well.",
  },
  { brand: 'No watch', status: 'app', how: "Record runs and walks with your phone's GPS." },
];

export interface SyncGuide {
  /**
   * The React key of the guide's section, so it has to be unique. The title can change without
   * touching it.
   */
  id: string;
  title: string;
  icon: IconName;
  summary: string;
  /**
   * Write them without numbers: the screen counts them by their position. The text of a step is
   * also its key, so no two steps of a guide may be the same.
   */
  steps?: readonly string[];
  /**
   * Stands below the steps in small italics. Leave it out if there is nothing to add, as the guide
   * 'in-app' does.
   */
  note?: string;
}

/** The steps name the controls of the app settings. */
export const SYNC_GUIDES: readonly SyncGuide[] = [
  {
    id: 'android',
    title: 'Android — most watches',
    icon: 'android',
    summary:
      "Your watch's own app (Samsung Health, Mi Fitness, Garmin Connect…) writes to Google's Health Connect, and Kavel reads from there. That covers nearly every watch except Huawei's.",
    steps: [
      "Install your watch's app and check that your runs reach your phone.",
      'Get Health Connect. Android 14 and later have it built in. On older phones, tap “Install Health Connect” in Profile → App Settings → Health & Devices.',
      "In the settings of your watch's app, allow it to write workouts and heart rate to Health Connect.",
      'In Profile → App Settings → Health & Devices, turn on “Sync from Health Connect” and allow what it asks for.',
      'Tap “Sync now”. The first sync also brings in up to a year of earlier runs.',
    ],
    note: "Syncing again never makes duplicates. If a run from your watch is already here, the two become one, with the watch's heart rate, route and splits.",
  },
  {
    id: 'ios',
    title: 'iPhone — Apple Watch & others',
    icon: 'apple',
    summary:
      'On an iPhone, Kavel reads Apple Health. Apple Watch fills it by itself, and many other watch apps (Garmin, Coros, Polar…) can fill it too.',
    steps: [
      "Not an Apple Watch? Allow your watch's app to write workouts and heart rate to Apple Health.",
      'Turn on health sync in Profile → App Settings → Health & Devices.',
      'Allow Apple Health when you are asked, then tap “Sync now”.',
    ],
    note: "Huawei Health doesn't write to Apple Health. With a Huawei watch, link Strava instead: see the next guide.",
  },
  {
    id: 'strava',
    title: 'Strava — Huawei, Garmin, Coros & more',
    icon: 'watch-variant',
    summary:
      "Some makers, above all Huawei, pass by your phone's health store but sync to Strava. Once it is linked, every run that reaches Strava comes here by itself, with route, splits, heart rate and elevation.",
    steps: [
      'Huawei: in Huawei Health, go to Me → Privacy Management → Data Sharing and Authorization and link Strava. Garmin, Coros, Polar and Suunto have a Strava link in their own apps, which is often on already.',
      'In Profile → App Settings → Health & Devices, tap “Connect Strava” and approve it on the page that opens.',
      "That's all. Your recent Strava history is imported at once, and each new activity follows shortly after your watch has uploaded it.",
    ],
    note: "This is the same on Android and iPhone. A run that also comes another way is merged into one and never counts twice. Strava only carries activities: for the sleep and overnight heart data of your readiness score, you need a watch that syncs to your phone's health store.",
  },
  {
    id: 'in-app',
    title: 'No watch — record in the app',
    icon: 'run',
    summary:
      "No watch, or one that won't sync? Kavel tracks runs and walks with your phone's GPS, with map, splits and pace. They count for your plan like synced ones.",
    steps: [
      'Start a run from the Running tab. For a walk, choose Walk first.',
      'Take your phone along. Route, splits and pace are recorded as you go.',
      'Finish and save. The run joins your history and counts toward your plan and records.',
    ],
  },
];
