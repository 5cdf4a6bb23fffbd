/*
 * Stands in for messaging devices in tests: the keys come from random bytes, and requests go out
 * through the `ask` of a signed-in person. `testDevices` signs in by username, looks up the
 * person's id and hands both to `testDevice`, whose result holds identifiers, keys and request
 * helpers together. The device routes learn of a device only when `register` is called, so a test
 * can also hold one that the service has not met yet.
 */
import { randomBytes, randomUUID } from 'node:crypto';

import { ed25519, x25519 } from '@noble/curves/ed25519.js';

import { deviceRetirementText, MESSAGE_DEVICE_CAPABILITIES, signText, toBase64 } from '../../../src/e2ee/protocol';
import type { TestService } from '../../testService';

type Ask = ReturnType<TestService['askWith']>;

export const newKey = () => toBase64(x25519.getPublicKey(randomBytes(32)));

/** `{ "0": "<public key>", … }` */
export const newOneTimeKeys = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [String(index), newKey()]));

/** A messaging device with keys of its own, as an app would register it. */
export function testDevice(ask: Ask, userId: number) {
  // Stays in this closure: `registration` gives away just the public half, and `sign` needs the
  // private one to make signatures that fit `registration.signingKey`.
  const seed = randomBytes(32);
  const name = { userId, deviceId: randomUUID(), installationId: randomUUID() };
  const registration = {
    deviceId: name.deviceId,
    installationId: name.installationId,
    platform: 'android',
    capabilities: [...MESSAGE_DEVICE_CAPABILITIES],
    identityKey: newKey(),
    signingKey: toBase64(ed25519.getPublicKey(seed)),
    notificationPublicKey: newKey(),
  };
  const path = `/api/messages/e2ee/devices/${name.deviceId}/`;
  const sign = (text: string) => signText(seed, text);
  return {
    ...name,
    ask,
    name,
    registration,
    sign,
    // Sends the same identifiers and keys at each call, so calling it again repeats the
    // registration of this device instead of making another one.
    register: (oneTimeKeys: Record<string, string> = {}) =>
      ask('POST /api/messages/e2ee/devices/', { ...registration, oneTimeKeys }),
    /** Sends something about this device, with its installation: `device.tell('suspend')`. */
    tell: (action: string, body: object = {}) =>
      ask(`POST ${path}${action}/`, { installationId: name.installationId, ...body }),
    cancel: () => ask(`DELETE ${path}`),
    retire: () =>
      ask(`POST ${path}retire-self/`, {
        installationId: name.installationId,
        deviceSignature: sign(deviceRetirementText(name)),
      }),
  };
}

export type TestDevice = ReturnType<typeof testDevice>;

/** Signs people in and gives them as many devices as a test needs. */
export function testDevices(service: TestService) {
  const newDevice = async (username: string) => {
    const ask = await service.askAs(username);
    return testDevice(ask, (await ask('GET /api/me/')).body.id);
  };
  return {
    newDevice,
    async newRegisteredDevice(username: string) {
      const device = await newDevice(username);
      await device.register();
      return device;
    },
  };
}
