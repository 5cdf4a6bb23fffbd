// For tests of message encryption: a server that knows devices, and a friend who reads and writes from one of their own.
import { toBase64, utf8 } from '@/e2ee/protocol/bytes';
import { contexts, seal } from '@/e2ee/protocol/sealing';
import { server } from '@/native/http/fake';
import type { HttpAnswer, HttpRequest } from '@/native/http/types';
import { createDevice } from '@/native/olm/testDevice';

import { json } from './answers';

export const USER = 1;
export const FRIEND = 2;
export const CONVERSATION = 'conversation-a';

type Body = Record<string, unknown>;
type Answer = (body: Body, request: HttpRequest) => HttpAnswer | undefined;

/** Answers like the server; `before` may answer a request in its place, by the end of its path. */
export function playServer(friend?: Awaited<ReturnType<typeof createFriend>>) {
  const stock: string[] = [];
  const played = {
    before: {} as Record<string, Answer>,
    /** Bodies of the requests by the end of their path. */
    sent: (end: string): Body[] => requests.filter(({ path }) => path.endsWith(end)).map(({ body }) => body),
    /** The device as it registered last. */
    device: () => played.sent('/e2ee/devices/').at(-1)!,
    takeOneTimeKey: () => stock.pop()!,
  };
  const requests: { path: string; body: Body }[] = [];

  const register = (body: Body) => {
    stock.push(...Object.values(body.oneTimeKeys as Record<string, string>));
    return json({ sessionGeneration: 0, oneTimeKeyCount: stock.length, leaseExpiresAt: '2027-02-01T00:00:00Z' });
  };
  const recipients = async (body: Body) => {
    const { deviceId, identityKey, signingKey, notificationPublicKey } = played.device();
    const own = { deviceId, identityKey, signingKey, notificationPublicKey, userId: USER, isCurrentDevice: true };
    const isMissing = friend && (body.missingDeviceIds as string[]).includes(friend.peer.deviceId);
    const oneTimeKey = isMissing ? { keyId: 'a', publicKey: await friend.takeOneTimeKey() } : null;
    const theirs = friend && { ...friend.peer, ...friend.published, userId: FRIEND, oneTimeKey };
    return json({ ready: true, devices: theirs ? [own, theirs] : [own], recoveryVaults: friend?.vaults ?? [] });
  };

  server.answer = (request) => {
    const path = new URL(request.url, 'http://localhost').pathname;
    const body = JSON.parse(typeof request.body === 'string' ? request.body : '{}') as Body;
    requests.push({ path, body });
    const end = Object.keys(played.before).find((one) => path.endsWith(one));
    const instead = end && played.before[end]!(body, request);
    if (instead) return instead;
    if (path.endsWith('/e2ee/recipients/')) return recipients(body);
    if (path.endsWith('/e2ee/devices/') && request.method === 'POST') return register(body);
    return json({});
  };
  return played;
}

/** Somebody else with a device, and whatever `published` and `vaults` say of them. */
export async function createFriend() {
  const device = await createDevice('friend');
  let count = 0;
  return {
    ...device,
    published: {} as Body,
    vaults: [] as Body[],
    /** A message to the device that has registered at `played`, as the server hands it out. */
    async send(played: { device(): Body }, payload: object, oneTimeKey: string | null) {
      const clientMessageId = `client-${++count}`;
      const contentKey = Uint8Array.from({ length: 32 }, () => count);
      const nonce = new Uint8Array(24);
      const message = { conversationId: CONVERSATION, clientMessageId };
      const ciphertext = seal(contentKey, nonce, contexts.content(message), utf8(JSON.stringify(payload)));
      const { deviceId, identityKey } = played.device() as { deviceId: string; identityKey: string };
      const peer = { deviceId, identityKey, sessionGeneration: 0 };
      const envelope = await device.write(peer, oneTimeKey, toBase64(contentKey));
      return {
        id: `00000000-0000-4000-8000-${String(count).padStart(12, '0')}`,
        conversation: CONVERSATION,
        clientMessageId,
        ciphertext: toBase64(ciphertext),
        cipherNonce: toBase64(nonce),
        deviceEnvelopes: [{ ...envelope!, scheme: 'olm_v1' }],
        recoveryEnvelopes: [] as object[],
        sender: { id: FRIEND },
        senderDeviceId: device.peer.deviceId,
        senderIdentityKey: device.peer.identityKey,
        senderSessionGeneration: 0,
        createdAt: '2027-01-01T10:00:00Z',
      };
    },
  };
}
