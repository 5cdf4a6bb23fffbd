import type { Area } from '../../area';
import type { Data } from '../../data';
import { oneOf, optional, record, text, uuid } from '../../input';
import type { Claims } from '../../signIn';
import { endSession } from '../../sessionEnd';
import { defineTable } from '../../table';

interface PushRegistration {
  id: string;
  personId: number;
  /** The sign-in during which the device registered; the registration ends with it. */
  session: string;
  installationId: string;
  appInstallationId: string;
  platform: string;
  token: string;
  environment: string;
  appVersion: string;
  runtimeVersion: string;
  messageDeviceId: string | null;
}

export const pushRegistrations = defineTable<PushRegistration>('pushRegistrations', String);

const readRegistration = record({
  installationId: uuid,
  appInstallationId: uuid,
  platform: oneOf('android'),
  token: text({ min: 1, max: 4096 }),
  environment: oneOf('production'),
  appVersion: text(),
  runtimeVersion: text(),
  messageDeviceId: optional(text(), null),
});

/** Ends what the devices of a finished session registered. */
export function dropRegistrations(data: Data, { user_id, session }: Claims): void {
  const registrations = data.table(pushRegistrations);
  for (const one of registrations.filter((row) => row.personId === user_id && row.session === session)) {
    registrations.remove(one.id);
  }
  if (session !== undefined) endSession(data, session);
}

export const area: Area = {
  routes(app, { data }) {
    const registrations = data.table(pushRegistrations);

    app.post('/api/push/devices/', (request, reply) => {
      const registration = readRegistration(request.body);
      // A phone belongs to whoever signed in on it last.
      const former = registrations.find((row) => row.installationId === registration.installationId);
      if (former) registrations.remove(former.id);
      registrations.insert({ ...registration, personId: request.viewer.id, session: request.session });
      reply.code(201);
      return { installationId: registration.installationId };
    });

    app.delete<{ Params: { installationId: string } }>('/api/push/devices/:installationId/', (request, reply) => {
      const { installationId } = request.params;
      const own = registrations.find(
        (row) => row.installationId === installationId && row.personId === request.viewer.id,
      );
      if (own) registrations.remove(own.id);
      endSession(data, request.session);
      reply.code(204).send();
    });
  },
};
