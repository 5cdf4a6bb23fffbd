/*
 * Registers phones for pushes, takes them off again and logs notifications that could not be
 * shown. Registering keeps one row for a phone, owned by whoever signed in last, and ties it to
 * the current session, with which it ends.
 */
import type { Area } from '../../area';
import { id, oneOf, optional, record, text, uuid } from '../../input';
import { endSession } from '../../sessionEnd';
import { pushRegistrations, type PushRegistration } from './records';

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
const readOutcome = record({ deliveryId: id, error: optional(text(), '') });

export const area: Area = {
  routes(app, { data }) {
    const registrations = data.table(pushRegistrations);

    app.post('/api/push/devices/', (request, reply) => {
      const { session, viewer } = request;
      const registration = readRegistration(request.body);
      const { installationId, token } = registration;
      // Either one is enough, as a phone can come back with a new token, or a token under another
      // installation. A row left under the same token would bring its owner's pushes here.
      const isKnown = (row: Pick<PushRegistration, 'installationId' | 'token'>) =>
        row.installationId === installationId || row.token === token;
      const own = registrations.find((row) => isKnown(row) && row.personId === viewer.id);
      // A phone belongs to whoever signed in on it last.
      for (const former of registrations.filter(isKnown)) if (former !== own) registrations.remove(former.id);
      // An update does not touch `waiting`, so pushes survive the app's registering again. A new
      // owner starts with an empty list and gets nothing that was meant for the former one.
      if (own) registrations.update(own.id, { ...registration, session });
      else registrations.insert({ ...registration, personId: viewer.id, session, waiting: [] });
      reply.code(201);
      return { installationId };
    });

    app.delete<{ Params: { installationId: string } }>('/api/push/devices/:installationId/', (request, reply) => {
      const { installationId } = request.params;
      const own = registrations.find(
        (row) => row.installationId === installationId && row.personId === request.viewer.id,
      );
      // A registration that is gone or somebody else's is no error: nothing is removed, and the
      // answer is still 204.
      if (own) registrations.remove(own.id);
      endSession(data, request.session);
      reply.code(204).send();
    });

    app.post('/api/push/deliveries/ack/', ({ body }, reply) => {
      const { deliveryId, error } = readOutcome(body);
      // As JSON, so that it stays one line whatever is in it.
      if (error) console.warn(`The notification ${JSON.stringify(deliveryId)} was not shown: ${JSON.stringify(error)}`);
      reply.code(204).send();
    });
  },
};
