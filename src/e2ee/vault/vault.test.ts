/** @jest-environment node */
import type { HttpRequest } from '@/native/http/types';
import { noAnswer } from '@/testing/answers';
import { usePhones } from '@/testing/usePhones';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));

const { handle, newPhone, userId } = usePhones('ana', async () => ({
  ...(await import('./backfill/progress')),
  ...(await import('./rotation')),
  ...(await import('./setup')),
  ...(await import('./status')),
  ...(await import('./unlock')),
  ...(await import('./pendingLink')),
  ...(await import('../device/sealing')),
  ...(await import('../device/storageKeys')),
  ...(await import('../runtime/current')),
  ...(await import('../runtime/errors')),
  ...(await import('../runtime/prepare')),
  ...(await import('@/native/keyValue/fake')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

const FIRST = 'finch quarry tumble oboe';
const SECOND = 'marble cactus ferry whistle';
const PASSWORD = 'strong_passphrase_v1';
const CODE = 'recovery_code_v1';

const isSent = (method: string, path: string) => (request: HttpRequest) =>
  request.method === method && request.url.endsWith(`/api/messages/e2ee/recovery/${path}`);

async function setUp(phone: Phone, password = FIRST): Promise<string> {
  const result = await phone.setupMessageRecovery(userId(), password);
  if (result.outcome !== 'recovery_code') throw new Error('There is a vault already');
  await phone.confirmMessageRecoveryCodeSaved(userId());
  return result.recoveryCode;
}

const statusOf = (phone: Phone) => phone.getMessageRecoveryStatus(userId());

describe('setup', () => {
  it('makes a vault that lets other devices in, by its password or its code', async () => {
    const [first, second, third] = [await newPhone(), await newPhone(), await newPhone()];
    expect(await statusOf(first)).toMatchObject({ state: 'setup_required', enabled: false, fingerprint: '' });
    const stages: string[] = [];
    const made = await first.setupMessageRecovery(userId(), FIRST, (stage) => stages.push(stage));
    expect(stages).toEqual(['checking', 'deriving', 'saving']);
    expect(made.outcome).toBe('recovery_code');
    const code = (made as { recoveryCode: string }).recoveryCode;
    expect(await statusOf(first)).toMatchObject({ state: 'unlocked', pendingRecoveryCode: code });
    await first.confirmMessageRecoveryCodeSaved(userId());
    expect(await statusOf(first)).toMatchObject({ state: 'unlocked', pendingRecoveryCode: '' });

    for (const [phone, kind, secret] of [
      [second, PASSWORD, FIRST],
      [third, CODE, code.toLowerCase().replace(/-/g, ' ')],
    ] as const) {
      expect(await statusOf(phone)).toMatchObject({ state: 'locked', pendingDeviceApproval: true });
      await expect(phone.unlockMessageRecovery(userId(), kind, 'wrong')).rejects.toThrow(
        /^Recovery \w+ is incorrect.$/,
      );
      const { fingerprint } = made;
      expect(await phone.unlockMessageRecovery(userId(), kind, secret)).toEqual({
        fingerprint,
        reanchorRequired: false,
      });
      expect(await statusOf(phone)).toMatchObject({ state: 'unlocked', pendingDeviceApproval: false, fingerprint });
    }
  });

  it.each(['request', 'answer'] as const)('goes on with the same keys after a lost %s', async (what) => {
    const phone = await newPhone();
    phone.lose(what, isSent('POST', ''));
    const lost = { code: 'message_recovery_network_error' };
    await expect(phone.setupMessageRecovery(userId(), FIRST)).rejects.toMatchObject(lost);
    phone.reconnect();

    // It would report success, and open nothing.
    await expect(phone.setupMessageRecovery(userId(), SECOND)).rejects.toMatchObject({
      message: 'A recovery setup is already waiting to finish. Enter the same recovery password to retry it safely.',
      code: 'message_recovery_setup_password_changed',
    });
    const again = await phone.setupMessageRecovery(userId(), FIRST);
    expect(again.outcome).toBe('recovery_code');
    expect(await statusOf(phone)).toMatchObject({
      state: 'unlocked',
      pendingRecoveryCode: (again as { recoveryCode: string }).recoveryCode,
    });
    const other = await newPhone();
    await other.unlockMessageRecovery(userId(), PASSWORD, FIRST);
  });

  it.each(['request', 'answer'] as const)(
    'takes another password for the one that was lost, also after a lost %s',
    async (what) => {
      const phone = await newPhone();
      phone.lose(what, isSent('POST', ''));
      await expect(phone.setupMessageRecovery(userId(), FIRST)).rejects.toThrow('Could not reach');
      // Again the person doesn't learn what became of it.
      phone.lose('request', ({ method, url }) => method !== 'GET' && url.includes('/recovery/'));
      const replaces = { replacesPassword: true };
      const second = phone.setupMessageRecovery(userId(), SECOND, undefined, replaces);
      await expect(second).rejects.toThrow('Could not reach');
      phone.reconnect();

      if (what === 'request') await phone.setupMessageRecovery(userId(), SECOND);
      const { pendingRecoveryCode, state } = await statusOf(phone);
      expect(state).toBe('unlocked');
      const other = await newPhone();
      await expect(other.unlockMessageRecovery(userId(), PASSWORD, FIRST)).rejects.toThrow('password is incorrect');
      await other.unlockMessageRecovery(userId(), PASSWORD, SECOND);
      await other.unlockMessageRecovery(userId(), CODE, pendingRecoveryCode);
    },
  );

  it('leaves the vault of a faster device as it is', async () => {
    const [first, second] = [await newPhone(), await newPhone()];
    await second.ensureMessageE2ee(userId());
    second.intercept(async (request) => {
      // Set up between the second one's look and its request.
      if (isSent('POST', '')(request)) await setUp(first);
      return undefined;
    });
    expect(await second.setupMessageRecovery(userId(), SECOND)).toMatchObject({ outcome: 'existing_vault' });
    expect(await statusOf(second)).toMatchObject({ state: 'locked', pendingRecoveryCode: '' });
    await second.unlockMessageRecovery(userId(), PASSWORD, FIRST);
  });

  it('runs once, however often it is asked for', async () => {
    const phone = await newPhone();
    const [one, two, other] = await Promise.allSettled([
      phone.setupMessageRecovery(userId(), FIRST),
      phone.setupMessageRecovery(userId(), FIRST),
      phone.setupMessageRecovery(userId(), SECOND),
    ]);
    expect(one).toMatchObject({ status: 'fulfilled' });
    expect(two).toEqual(one);
    expect(other).toMatchObject({ reason: { code: 'message_recovery_setup_password_changed' } });
  });

  it('leaves nothing behind when the session ends meanwhile', async () => {
    const phone = await newPhone();
    const setup = phone.setupMessageRecovery(userId(), FIRST, (stage) => {
      if (stage === 'deriving') phone.resetMessageE2eeMemory();
    });
    await expect(setup).rejects.toMatchObject({ code: 'message_e2ee_state_inactive' });
    expect([...phone.storedItems.keys()].filter((name) => name.includes('recovery'))).toEqual([]);
  });
});

describe('a changed vault', () => {
  it('keeps its code, its keys and its fingerprint when the password changes', async () => {
    const [first, second] = [await newPhone(), await newPhone()];
    const code = await setUp(first);
    const { fingerprint } = await statusOf(first);
    expect(await first.changeMessageRecoveryPassphrase(userId(), SECOND)).toEqual({ fingerprint });
    await expect(second.unlockMessageRecovery(userId(), PASSWORD, FIRST)).rejects.toThrow('password is incorrect');
    await second.unlockMessageRecovery(userId(), PASSWORD, SECOND);
    await second.unlockMessageRecovery(userId(), CODE, code);
  });

  it.each(['answer', 'request'] as const)('has the new password also after a lost %s', async (what) => {
    const phone = await newPhone();
    await setUp(phone);
    phone.lose(what, isSent('PUT', ''));
    const change = () => phone.changeMessageRecoveryPassphrase(userId(), SECOND);
    await (what === 'answer' ? change() : expect(change()).rejects.toThrow());
    phone.reconnect();
    await change();
    await (await newPhone()).unlockMessageRecovery(userId(), PASSWORD, SECOND);
  });

  it('still shows a code that was not saved when the password changes', async () => {
    const phone = await newPhone();
    const made = await phone.setupMessageRecovery(userId(), FIRST);
    await phone.changeMessageRecoveryPassphrase(userId(), SECOND);
    const { pendingRecoveryCode } = await statusOf(phone);
    expect(made).toMatchObject({ recoveryCode: pendingRecoveryCode });
  });

  it('is followed by the devices that knew it before, once they open it', async () => {
    const [first, second] = [await newPhone(), await newPhone()];
    const code = await setUp(first);
    await second.unlockMessageRecovery(userId(), PASSWORD, FIRST);
    const rotated = await first.resetMessageRecovery(userId(), SECOND);
    expect(rotated.recoveryCode).not.toBe(code);
    const { fingerprint, recoveryCode: pendingRecoveryCode } = rotated;
    expect(await statusOf(first)).toMatchObject({ state: 'unlocked', epoch: 2, fingerprint, pendingRecoveryCode });

    expect(await statusOf(second)).toMatchObject({ state: 'locked', epoch: 2 });
    await expect(second.resetMessageRecovery(userId(), FIRST)).rejects.toMatchObject({
      code: 'message_recovery_locked',
    });
    const opened = await second.unlockMessageRecovery(userId(), CODE, rotated.recoveryCode);
    expect(opened).toEqual({ fingerprint: rotated.fingerprint, reanchorRequired: false });
    const { recoveryUnlocked } = await second.stateFor(userId());
    expect(recoveryUnlocked!.bundle.keys).toHaveLength(2);
  });

  it('shows its code until that is saved, also when another change comes to nothing', async () => {
    const phone = await newPhone();
    await phone.setupMessageRecovery(userId(), FIRST);
    const { recoveryCode: pendingRecoveryCode } = await phone.resetMessageRecovery(userId(), SECOND);
    phone.lose('request', isSent('POST', 'reset/'));
    await expect(phone.resetMessageRecovery(userId(), FIRST)).rejects.toThrow('Could not reach');
    // As after a reload.
    phone.resetMessageE2eeMemory();
    expect(await statusOf(phone)).toMatchObject({ pendingRecoveryCode });
    expect([...phone.storedItems.values()].join()).not.toContain(pendingRecoveryCode);
    await phone.confirmMessageRecoveryCodeSaved(userId());
    expect(await statusOf(phone)).toMatchObject({ state: 'unlocked', pendingRecoveryCode: '' });
  });

  it.each(['request', 'answer'] as const)('is rotated once when asked again after a lost %s', async (what) => {
    const phone = await newPhone();
    await setUp(phone);
    phone.lose(what, isSent('POST', 'reset/'));
    await expect(phone.resetMessageRecovery(userId(), SECOND)).rejects.toThrow('Could not reach');
    phone.reconnect();
    const { recoveryCode } = await phone.resetMessageRecovery(userId(), SECOND);
    expect(await statusOf(phone)).toMatchObject({ state: 'unlocked', epoch: 2, pendingRecoveryCode: recoveryCode });
    const other = await newPhone();
    await other.unlockMessageRecovery(userId(), PASSWORD, SECOND);
    await other.unlockMessageRecovery(userId(), CODE, recoveryCode);
  });

  it('is rotated once when the first request arrives late', async () => {
    const phone = await newPhone();
    await setUp(phone);
    let late: HttpRequest | undefined;
    let isLost = false;
    phone.intercept(async (request) => {
      if (!isSent('POST', 'reset/')(request)) return undefined;
      if (!isLost) {
        isLost = true;
        late = request;
        return noAnswer();
      }
      if (late) await handle(late);
      late = undefined;
      return undefined;
    });
    await expect(phone.resetMessageRecovery(userId(), SECOND)).rejects.toThrow();
    const { recoveryCode } = await phone.resetMessageRecovery(userId(), SECOND);
    expect(await statusOf(phone)).toMatchObject({ state: 'unlocked', epoch: 2, pendingRecoveryCode: recoveryCode });
    const other = await newPhone();
    await other.unlockMessageRecovery(userId(), CODE, recoveryCode);
  });

  it('takes the other password that is typed after a lost answer', async () => {
    const phone = await newPhone();
    await setUp(phone);
    phone.lose('answer', isSent('POST', 'reset/'));
    await expect(phone.resetMessageRecovery(userId(), SECOND)).rejects.toThrow('Could not reach');
    phone.reconnect();
    const { recoveryCode } = await phone.resetMessageRecovery(userId(), FIRST);
    const other = await newPhone();
    await other.unlockMessageRecovery(userId(), PASSWORD, FIRST);
    await other.unlockMessageRecovery(userId(), CODE, recoveryCode);
  });

  it('has to be confirmed when nothing leads to it any more', async () => {
    const [first, second] = [await newPhone(), await newPhone()];
    await setUp(first);
    await second.unlockMessageRecovery(userId(), PASSWORD, FIRST);
    const { fingerprint } = await first.resetMessageRecovery(userId(), SECOND);
    second.intercept(async (request) => {
      if (!isSent('GET', '')(request)) return undefined;
      const { status, body } = await handle(request);
      return { status, body: JSON.stringify({ ...JSON.parse(body), transitionChain: [] }) };
    });
    await expect(second.confirmMessageRecoveryReanchor(userId())).rejects.toMatchObject({
      code: 'message_recovery_reanchor_missing',
    });
    expect(await second.unlockMessageRecovery(userId(), PASSWORD, SECOND)).toEqual({
      fingerprint,
      reanchorRequired: true,
    });
    expect(await statusOf(second)).toMatchObject({ state: 'locked' });
    expect(await second.confirmMessageRecoveryReanchor(userId())).toEqual({ fingerprint });
    expect(await statusOf(second)).toMatchObject({ state: 'unlocked', epoch: 2 });
  });

  it('is refused when it is an earlier one, or none', async () => {
    const phone = await newPhone();
    await setUp(phone);
    let former: { status: number; body: string };
    phone.intercept(async (request) => {
      if (isSent('GET', '')(request)) former = await handle(request);
      return undefined;
    });
    await statusOf(phone);
    await phone.changeMessageRecoveryPassphrase(userId(), SECOND);

    const answerWith = (body: string) =>
      phone.intercept((request) => (isSent('GET', '')(request) ? { status: 200, body } : undefined));
    const code = 'message_recovery_rollback_detected';
    answerWith(former!.body);
    await expect(statusOf(phone)).rejects.toMatchObject({ code });
    await expect(phone.unlockMessageRecovery(userId(), PASSWORD, FIRST)).rejects.toMatchObject({ code });
    answerWith('{"enabled":false}');
    await expect(statusOf(phone)).rejects.toMatchObject({
      code,
      message: 'Encrypted message recovery unexpectedly disappeared from the server.',
    });
  });

  it('gets no ninth key while its history still needs the others', async () => {
    const phone = await newPhone();
    await setUp(phone);
    for (let rotation = 1; rotation < 8; rotation += 1) await phone.resetMessageRecovery(userId(), FIRST);
    const { recoveryUnlocked } = await phone.stateFor(userId());
    expect(recoveryUnlocked!.bundle.keys).toHaveLength(8);
    await expect(phone.resetMessageRecovery(userId(), FIRST)).rejects.toThrow('Finish syncing recoverable history');

    // Once that has been walked through, what is left in it opens with none of them.
    await phone.progressOf(userId(), 8).setMark('unopenable');
    await phone.resetMessageRecovery(userId(), FIRST);
    expect((await phone.stateFor(userId())).recoveryUnlocked).toMatchObject({
      epoch: 9,
      bundle: { keys: { length: 8 } },
    });
  });
});

describe('"Rotate & remove"', () => {
  async function twoDevices() {
    const [own, other] = [await newPhone(), await newPhone()];
    await setUp(own);
    await other.unlockMessageRecovery(userId(), PASSWORD, FIRST);
    const { deviceId } = await other.stateFor(userId());
    return { own, other, deviceId };
  }

  it('goes on with the first password after a lost answer, and says so', async () => {
    const { own, deviceId } = await twoDevices();
    own.lose('answer', isSent('POST', 'reset-and-retire/'));
    await expect(own.resetRecoveryAndRetireDevice(userId(), deviceId, SECOND)).rejects.toThrow('Could not reach');
    own.reconnect();
    await expect(own.resetRecoveryAndRetireDevice(userId(), 'another-device', SECOND)).rejects.toThrow(
      'Finish the pending device removal before starting another.',
    );
    const removal = await own.resetRecoveryAndRetireDevice(userId(), deviceId, 'what was it again');
    expect(removal.keepsEarlierPassword).toBe(true);

    const third = await newPhone();
    const opened = await third.unlockMessageRecovery(userId(), PASSWORD, SECOND);
    expect(opened.fingerprint).toBe(removal.fingerprint);
    await third.unlockMessageRecovery(userId(), CODE, removal.recoveryCode);
  });

  it('shows the code after a lost answer even when nobody asks again', async () => {
    const { own, other, deviceId } = await twoDevices();
    own.lose('answer', isSent('POST', 'reset-and-retire/'));
    await expect(own.resetRecoveryAndRetireDevice(userId(), deviceId, SECOND)).rejects.toThrow('Could not reach');
    own.reconnect();
    const { state, pendingRecoveryCode } = await statusOf(own);
    expect(state).toBe('unlocked');
    await other.resetMessageE2eeMemory();
    await other.unlockMessageRecovery(userId(), CODE, pendingRecoveryCode);
    await own.confirmMessageRecoveryCodeSaved(userId());
    expect(await statusOf(own)).toMatchObject({ state: 'unlocked', pendingRecoveryCode: '' });
    // The removed one came back as a new device.
    const { deviceId: nextId } = await other.stateFor(userId());
    expect(nextId).not.toBe(deviceId);
    expect(await own.resetRecoveryAndRetireDevice(userId(), nextId, FIRST)).toMatchObject({
      keepsEarlierPassword: false,
    });
  });

  it('lets the removed device in again as a new one, once it opens the new vault', async () => {
    const { own, other, deviceId } = await twoDevices();
    await own.resetRecoveryAndRetireDevice(userId(), deviceId, SECOND);
    await other.unlockMessageRecovery(userId(), PASSWORD, SECOND);
    expect((await other.stateFor(userId())).deviceId).not.toBe(deviceId);
    await other.changeMessageRecoveryPassphrase(userId(), FIRST);
  });

  it('begins anew when the vault was changed before the server heard of it', async () => {
    const { own, other, deviceId } = await twoDevices();
    own.lose('request', isSent('POST', 'reset-and-retire/'));
    await expect(own.resetRecoveryAndRetireDevice(userId(), deviceId, SECOND)).rejects.toThrow('Could not reach');
    own.reconnect();
    await other.changeMessageRecoveryPassphrase(userId(), SECOND);
    await expect(own.resetRecoveryAndRetireDevice(userId(), deviceId, SECOND)).rejects.toThrow(
      'changed on another device',
    );
    expect(await own.resetRecoveryAndRetireDevice(userId(), deviceId, FIRST)).toMatchObject({
      keepsEarlierPassword: false,
    });
  });

  it('leaves this device alone', async () => {
    const phone = await newPhone();
    const { deviceId } = await phone.stateFor(userId());
    await expect(phone.resetRecoveryAndRetireDevice(userId(), deviceId, FIRST)).rejects.toThrow('from the logout menu');
  });
});

it('forgets a device link that can come to nothing any more, and goes on', async () => {
  const phone = await newPhone();
  await setUp(phone);
  const state = await phone.stateFor(userId());
  const link = phone.keyFor(phone.RECOVERY_DEVICE_LINK, userId());
  const { MessageE2eeError } = phone;
  for (const [failure, isOver] of [
    [new MessageE2eeError('Encrypted recovery changed during linking.', 'message_device_link_vault_changed'), true],
    [new Error('Device-link approval package could not be verified.'), true],
    [new MessageE2eeError('Could not reach the server.', 'message_recovery_network_error'), false],
  ] as const) {
    await phone.writeSealedRecoveryLocal(state, phone.RECOVERY_DEVICE_LINK, 'unlocked', { requestId: 'a' });
    phone.resumeDeviceLinksWith(() => Promise.reject(failure));
    const status = statusOf(phone);
    if (isOver) expect(await status).toMatchObject({ state: 'unlocked' });
    else await expect(status).rejects.toBe(failure);
    expect(phone.storedItems.has(link)).toBe(!isOver);
  }
});
