import { BASE_URL } from '@/core/api/address';
import { subscribeConnectivity } from '@/core/connectivity';
import { inTurn } from '@/core/inTurn';
import { registerPushToken } from '@/core/pushRegistration';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { lifecycle } from '@/native/lifecycle';
import { localNotifications } from '@/native/localNotifications';
import { awaitNotificationPermission } from '@/native/notificationPermission';
import { pushService } from '@/native/pushService';

import { CHANNELS } from './channels';
import { watchForGoodMoment } from './goodMoment';
import { maybePromptForReliableNotifications } from './reliability';

/** A session that begins asks for its token after the end of the former one has deleted that one's. */
const changeToken = <Result>(change: () => Promise<Result>): Promise<Result> => inTurn('push-token', change);

/** For the end of a session: nothing reaches this device in its name any more, even if the server never hears of it. */
export const dropPushToken = (): Promise<void> =>
  changeToken(() => pushService.deleteToken()).catch((error: unknown) =>
    console.warn('[push] Could not drop the token of this installation.', error),
  );

/** Lets the server reach the viewer on this device, once notifications are allowed. The function it gives ends it. */
export function keepRegistered(viewerUserId: number | null): () => void {
  let isEnded = false;
  let isAllowed = false;
  let token: string | null = null;
  let registered: string | null = null;
  let work: Promise<void> | undefined;

  async function doWhatIsMissing(): Promise<void> {
    if (isAllowed) token ??= await changeToken(async () => (isEnded ? null : pushService.getToken(BASE_URL)));
    while (!isEnded && token !== registered) {
      const newest = token;
      await registerPushToken(newest, viewerUserId);
      registered = newest;
    }
  }
  const register = () => (work ??= doWhatIsMissing().finally(() => (work = undefined)));
  /** Either the push service or the server may have given no answer before. */
  const registerAgain = () =>
    void register().catch((error: unknown) => console.warn('[push] Token refresh upload failed.', error));

  async function begin(goodMoment: Promise<unknown>): Promise<void> {
    await Promise.all(CHANNELS.map((channel) => localNotifications.createChannel(channel)));
    if (!(await awaitNotificationPermission(goodMoment)) || isEnded) return;
    if (viewerUserId !== null) await messageE2eeCoordinator.activateMessageE2eeUserForNotifications(viewerUserId);
    isAllowed = true;
    await register();
    if (!isEnded && registered !== null) await maybePromptForReliableNotifications();
  }

  const stops: (() => void)[] = [];
  const goodMoment = new Promise<void>((resolve) => stops.push(watchForGoodMoment(resolve)));
  begin(goodMoment).catch((error: unknown) => console.warn('[push] Initialization failed.', error));
  stops.push(
    pushService.onTokenRefresh((renewed) => {
      token = renewed;
      registerAgain();
    }),
    subscribeConnectivity((isOnline) => isOnline && registerAgain()),
    lifecycle.subscribe((state) => state === 'active' && registerAgain()),
  );
  return () => {
    isEnded = true;
    for (const stop of stops) stop();
  };
}
