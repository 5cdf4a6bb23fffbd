/** @jest-environment node */
import type { HttpRequest } from '@/native/http/types';
import { usePhones } from '@/testing/usePhones';

// The real derivation takes seconds here; a device link needs none of it.
jest.mock('@/native/olm', () => {
  // Required in here because Jest moves the mock above the imports, where an imported name would
  // not be ready yet.
  const { sha256 } = jest.requireActual('@noble/hashes/sha2.js');
  return {
    ...jest.requireActual('@/native/olm/fake'),
    // One hash still depends on both salt and password, so a wrong password keeps giving a wrong
    // key.
    deriveRecoveryPassphraseKey: async (password: Uint8Array, salt: Uint8Array) =>
      sha256(Uint8Array.from([...salt, ...password])),
  };
});

const { newPhone, userId } = usePhones('ana', async () => ({
  ...(await import('../operations')),
  ...(await import('../device/storageKeys')),
  ...(await import('../runtime/prepare')),
  ...(await import('./owner/ownerPrompt')),
  ...(await import('@/core/profile/store')),
  ...(await import('@/core/session/store')),
  ...(await import('@/core/session/tokens')),
  ...(await import('@/native/keyValue/fake')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

const PASSWORD = 'finch quarry tumble oboe';
const OTHER_PASSWORD = 'marble cactus ferry whistle';
/**
 * The step is a pattern for the end of the address: an empty one matches just the creation of a
 * request, and `.*complete/` matches the completion of a request with any id.
 */
const isStep = (step: string) => (request: HttpRequest) =>
  request.method === 'POST' && new RegExp(`/device-links/${step}$`).test(request.url);

/** The owner's password is checked for whoever is signed in. */
async function signIn(phone: Phone): Promise<void> {
  phone.useAuthStore.setState({ accessToken: await phone.getStoredToken('accessToken') });
  phone.useProfileStore.setState({ username: 'ana' });
}

/**
 * Recovery is set up and its code confirmed, so this phone holds an open vault. It is signed in as
 * well, since approving asks for the account password.
 */
async function trustedPhone(): Promise<Phone> {
  const phone = await newPhone();
  await phone.setupMessageRecovery(userId(), PASSWORD);
  await phone.confirmMessageRecoveryCodeSaved(userId());
  await signIn(phone);
  return phone;
}

/** Waits for the question and answers it. */
async function asked(phone: Phone) {
  const { useOwnerPrompt } = phone;
  // The question comes up only after the approval has fetched the request and opened the vault, so
  // it is polled for. The loop has no end of its own.
  while (!useOwnerPrompt.getState().prompt) await new Promise((resolve) => setTimeout(resolve, 5));
  return useOwnerPrompt.getState();
}

async function approve(phone: Phone, requestId: string) {
  const approval = phone.approveMessageDeviceLink(userId(), requestId);
  // An approval that fails before it asks would leave the wait for the question hanging. The race
  // lets that failure through at once. The password given here is the account's, not the one that
  // opens recovery.
  await Promise.race([approval, asked(phone).then(({ confirm }) => confirm('kavel-demo'))]);
  return approval;
}

const statusOf = (phone: Phone) => phone.getMessageRecoveryStatus(userId());
const letIn = { state: 'unlocked', pendingDeviceApproval: false };
const shutOut = { state: 'locked', pendingDeviceApproval: true };

test('a new device gets the vault from a trusted one, whose owner has compared the digits', async () => {
  // The order counts: the first phone creates the vault, and the second then finds one that it has
  // not been let into.
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  await expect(trusted.requestMessageDeviceLink(userId())).rejects.toMatchObject({
    code: 'message_device_not_pending_approval',
  });
  const request = await fresh.requestMessageDeviceLink(userId());
  // Asking again gives back the open request and makes no second one.
  expect(await fresh.requestMessageDeviceLink(userId())).toEqual(request);
  expect(await fresh.getMessageDeviceLinkRequest(userId(), request.id)).toMatchObject({
    isCurrentDevice: true,
    canApprove: false,
  });
  const [listed] = await trusted.listMessageDeviceLinkRequests(userId());
  expect(listed).toEqual({ ...request, isCurrentDevice: false });
  // The request is still pending, but it is the phone's own, which gives the same code as a
  // decided one.
  await expect(fresh.approveMessageDeviceLink(userId(), request.id)).rejects.toMatchObject({
    code: 'message_device_link_decided',
  });
  // Being too early doesn't cost the saved link: the same request is completed further down.
  await expect(fresh.completeMessageDeviceLink(userId(), request.id)).rejects.toMatchObject({
    code: 'message_device_link_pending',
  });

  // Not awaited yet, because it settles only once the question is answered.
  const refused = trusted.approveMessageDeviceLink(userId(), request.id);
  const question = await asked(trusted);
  expect(question.prompt).toMatchObject({
    title: 'Approve new Kavel device',
    subtitle: `android · ${request.comparisonCode}`,
  });
  // A wrong password leaves the question open, so it can still be cancelled afterwards.
  await expect(question.confirm('guessed')).rejects.toThrow('Incorrect password.');
  question.cancel();
  await expect(refused).rejects.toMatchObject({
    message: 'Approval was canceled.',
    code: 'message_device_link_confirmation_cancelled',
  });

  // The cancelled attempt sent nothing to the server, so the same request is still pending and can
  // be approved now.
  expect(await approve(trusted, request.id)).toMatchObject({ status: 'approved' });
  expect(await fresh.completeMessageDeviceLink(userId(), request.id)).toMatchObject({ status: 'completed' });
  const { fingerprint } = await statusOf(trusted);
  expect(await statusOf(fresh)).toMatchObject({ ...letIn, fingerprint });
  // Completing dropped the saved link, so there is nothing to resume.
  expect(await fresh.resumeMessageDeviceLink(userId())).toBeNull();

  // It is trusted from now on: it can let in others itself.
  await signIn(fresh);
  const third = await newPhone();
  const { id } = await third.requestMessageDeviceLink(userId());
  await approve(fresh, id);
  // Nobody calls the completion here: asking for the status resumes the saved link and finishes
  // it.
  expect(await statusOf(third)).toMatchObject(letIn);
});

test('a device that was turned away asks again as a new one, with another device or with the password', async () => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  const turnAway = async () => {
    const { deviceId } = await fresh.stateFor(userId());
    await trusted.revokeRegisteredMessageDevice(userId(), deviceId);
    return deviceId;
  };
  const first = await turnAway();
  const { deviceId } = await fresh.requestMessageDeviceLink(userId());
  // The phone was turned away under its first id, so it must come back under another one to be
  // able to ask.
  expect(deviceId).not.toBe(first);
  await turnAway();
  // The second time the recovery password lets it in, without the trusted phone.
  await fresh.unlockMessageRecovery(userId(), 'strong_passphrase_v1', PASSWORD);
  expect(await statusOf(fresh)).toMatchObject(letIn);
});

// A lost request never gets to the server, while a lost answer leaves the server a step ahead of
// the phone. Repeating the step must end the same way in both cases.
test.each(['request', 'answer'] as const)('each step survives a lost %s', async (what) => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  await statusOf(fresh);
  fresh.lose(what, isStep(''));
  await expect(fresh.requestMessageDeviceLink(userId())).rejects.toThrow();
  fresh.reconnect();
  const { id } = await fresh.requestMessageDeviceLink(userId());
  // If the first try did arrive, the second must find that request and not add another.
  expect(await trusted.listMessageDeviceLinkRequests(userId())).toHaveLength(1);

  await approve(trusted, id);
  fresh.lose(what, isStep('.*complete/'));
  await expect(fresh.completeMessageDeviceLink(userId())).rejects.toThrow();
  fresh.reconnect();
  // The status check resumes the link and sends the signatures saved before the loss. If the
  // server had already completed the request, that status is accepted as well.
  expect(await statusOf(fresh)).toMatchObject(letIn);
});

test('a link that leads nowhere any more closes messaging on no device', async () => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  const gone = await fresh.requestMessageDeviceLink(userId());
  // Only addresses with this request's id answer 404. The status must still come back as locked
  // and waiting instead of failing.
  fresh.intercept(({ url }) => (url.includes(gone.id) ? { status: 404, body: '{}' } : undefined));
  expect(await statusOf(fresh)).toMatchObject(shutOut);
  fresh.reconnect();

  const rejected = await fresh.requestMessageDeviceLink(userId());
  // A new id shows that the vanished request was dropped and not taken up again.
  expect(rejected.id).not.toBe(gone.id);
  expect(await trusted.rejectMessageDeviceLink(userId(), rejected.id)).toMatchObject({ status: 'rejected' });
  await expect(fresh.completeMessageDeviceLink(userId(), rejected.id)).rejects.toMatchObject({
    message: 'A trusted device rejected this request.',
  });
  expect(await statusOf(fresh)).toMatchObject(shutOut);

  const approved = await fresh.requestMessageDeviceLink(userId());
  await approve(trusted, approved.id);
  // The approval was given for the vault before the reset, so the package can't let the phone into
  // the new one.
  await trusted.resetMessageRecovery(userId(), OTHER_PASSWORD);
  await expect(fresh.completeMessageDeviceLink(userId(), approved.id)).rejects.toThrow();
  expect(await statusOf(fresh)).toMatchObject(shutOut);
  // The failed link must not stand in the way: a fresh request, made for the new vault, goes
  // through.
  const anew = await fresh.requestMessageDeviceLink(userId());
  await approve(trusted, anew.id);
  expect(await statusOf(fresh)).toMatchObject(letIn);
});

test('a request that was signed for a replaced vault, and never arrived, is made anew', async () => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  await statusOf(fresh);
  // The signed request stays behind on the phone while the server never sees it. The reset then
  // moves the vault from epoch 1 to 2, so sending the saved one again would ask for a vault that
  // is gone.
  fresh.lose('request', isStep(''));
  await expect(fresh.requestMessageDeviceLink(userId())).rejects.toThrow();
  fresh.reconnect();
  await trusted.resetMessageRecovery(userId(), OTHER_PASSWORD);
  expect(await fresh.requestMessageDeviceLink(userId())).toMatchObject({ status: 'pending', vaultEpoch: 2 });
});

test('a device takes no other request for its own, and approves none for a vault that is locked here', async () => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  const other = await (await newPhone()).requestMessageDeviceLink(userId());
  // The server seems to answer with the request of a third phone. Taking it would tie this phone
  // to a link whose private key it doesn't have.
  fresh.intercept((request) => (isStep('')(request) ? { status: 200, body: JSON.stringify(other) } : undefined));
  await expect(fresh.requestMessageDeviceLink(userId())).rejects.toThrow('did not match this signed request');

  // It would save the vault once more, some time after the reset.
  trusted.lose('request', ({ url }) => url.includes('/recovery/backfill/'));
  await trusted.resetMessageRecovery(userId(), OTHER_PASSWORD);
  fresh.reconnect();
  const { id } = await fresh.requestMessageDeviceLink(userId());
  // Removing the stored vault locks recovery on the trusted phone. The approval then fails before
  // the owner is asked, so no question needs an answer here.
  await trusted.storedItems.delete(trusted.keyFor(trusted.RECOVERY_UNLOCKED, userId()));
  await expect(trusted.approveMessageDeviceLink(userId(), id)).rejects.toMatchObject({
    code: 'message_recovery_locked',
  });
});

test('the list of devices shows who waits, and turns them away', async () => {
  const [trusted, fresh] = [await trustedPhone(), await newPhone()];
  // Preparing messages is enough to register the phone as waiting, without any link request.
  const { deviceId } = await fresh.ensureMessageE2ee(userId());
  const own = (await trusted.ensureMessageE2ee(userId())).deviceId;
  const devices = await trusted.listRegisteredMessageDevices(userId());
  expect(devices).toHaveLength(2);
  expect(devices).toContainEqual(expect.objectContaining({ deviceId: own, isCurrent: true, active: true }));
  expect(devices).toContainEqual(
    expect.objectContaining({ deviceId, isCurrent: false, active: false, retiredReason: 'recovery_approval_pending' }),
  );
  await expect(trusted.revokeRegisteredMessageDevice(userId(), own)).rejects.toThrow(
    'Use logout to remove this device.',
  );
  await trusted.revokeRegisteredMessageDevice(userId(), deviceId);
  // A device that was turned away is inactive for a reason that the list doesn't keep, so only the
  // trusted phone remains.
  expect(await trusted.listRegisteredMessageDevices(userId())).toHaveLength(1);
});
