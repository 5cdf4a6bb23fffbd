import type { Data } from '../../data';
import { endSession } from '../../sessionEnd';
import type { Claims } from '../../signIn';
import { defineTable } from '../../table';

export interface Push {
  /** For the app. All texts, as a phone's push service takes no others. */
  data: Record<string, string>;
  /** Shown without the app's help when nobody looks at it. */
  notification?: { title: string; body: string };
}

export interface SentPush extends Push {
  messageId: string;
}

export interface PushRegistration {
  id: string;
  personId: number;
  /** The sign-in during which the device registered; the registration ends with it. */
  session: string;
  installationId: string;
  appInstallationId: string;
  platform: string;
  /** Whoever has it gets the pushes: it is in no answer and in no log. */
  token: string;
  environment: string;
  appVersion: string;
  runtimeVersion: string;
  messageDeviceId: string | null;
  /** What came while the app was nowhere open, oldest first. */
  waiting: { push: SentPush; since: number }[];
}

export const pushRegistrations = defineTable<PushRegistration>('pushRegistrations', String);

/** Ends what the devices of a finished session registered. */
export function dropRegistrations(data: Data, { user_id, session }: Claims): void {
  const registrations = data.table(pushRegistrations);
  for (const one of registrations.filter((row) => row.personId === user_id && row.session === session)) {
    registrations.remove(one.id);
  }
  if (session !== undefined) endSession(data, session);
}
