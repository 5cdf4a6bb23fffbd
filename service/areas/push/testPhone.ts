import { randomBytes, randomUUID } from 'node:crypto';

import type { TestService } from '../../testService';
import { openTestSocket } from '../../testSocket';

/** An installation of the app that gets pushes. Each of its tabs has a line. */
export function testPhone(service: TestService) {
  const installationId = randomUUID();
  const token = randomBytes(32).toString('hex');
  return {
    installationId,
    /** For whoever asks. */
    register: (ask: ReturnType<TestService['askWith']>, messageDeviceId?: string) =>
      ask('POST /api/push/devices/', {
        installationId,
        appInstallationId: installationId,
        platform: 'android',
        token,
        environment: 'production',
        appVersion: '1.0.0',
        runtimeVersion: '',
        messageDeviceId,
      }),
    async openTab(isVisible: boolean) {
      const socket = await openTestSocket(service, `/ws/push/?token=${token}`);
      socket.say({ visible: isVisible });
      await socket.settled();
      return {
        ...socket,
        /** What has come by now. */
        async pushes() {
          await socket.settled();
          return socket.heard.splice(0) as {
            messageId: string;
            data: Record<string, string>;
            notification?: { title: string };
          }[];
        },
      };
    },
  };
}
