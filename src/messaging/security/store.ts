import { createAccountStore } from '@/core/accountStore';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

type Answer<Name extends 'listRegisteredMessageDevices' | 'getMessageRecoveryStatus'> = Awaited<
  ReturnType<(typeof messageE2eeCoordinator)[Name]>
>;
export type MessageDevice = Answer<'listRegisteredMessageDevices'>[number];
export type RecoveryStatus = Answer<'getMessageRecoveryStatus'>;

interface RotationCode {
  code: string;
  /** The removal had begun before, with another password: that one counts. */
  keepsEarlierPassword: boolean;
}

interface MessageSecurityState {
  /** Null until the server has answered. */
  devices: MessageDevice[] | null;
  status: RecoveryStatus | null;
  /** Of a vault that was just set up. It comes again with each status until it is saved. */
  setupCode: string;
  /** Of the latest rotation. It exists nowhere else, so it outlives the screen, until the user has saved it. */
  rotationCode: RotationCode | null;
}

/** They reject with what to tell the user. */
interface MessageSecurityActions {
  load(userId: number): Promise<void>;
  /** `replacesPassword`: also when an earlier setup waits with another one. */
  setUp(userId: number, password: string, replacesPassword: boolean): Promise<void>;
  /** Removes a device with the former keys, if one is given. */
  rotate(userId: number, password: string, removed?: MessageDevice): Promise<void>;
  /** For the code that is shown: the rotation's comes first. */
  confirmCodeSaved(userId: number): Promise<void>;
}

const initial: MessageSecurityState = { devices: null, status: null, setupCode: '', rotationCode: null };

export const useMessageSecurityStore = createAccountStore<MessageSecurityState, MessageSecurityActions>(
  initial,
  ({ get, set }) => {
    /** Only the load that began last may tell how things are. */
    let latest = 0;

    const load = async (userId: number) => {
      const own = ++latest;
      const [devices, status] = await Promise.all([
        messageE2eeCoordinator.listRegisteredMessageDevices(userId),
        messageE2eeCoordinator.getMessageRecoveryStatus(userId),
      ]);
      if (own === latest) set({ devices, status, setupCode: status.pendingRecoveryCode });
    };

    return {
      load,
      setUp: async (userId, password, replacesPassword) => {
        const options = { replacesPassword };
        const made = await messageE2eeCoordinator.setupMessageRecovery(userId, password, undefined, options);
        set(
          made.outcome === 'recovery_code' ? { setupCode: made.recoveryCode, rotationCode: null } : { setupCode: '' },
        );
      },
      rotate: async (userId, password, removed) => {
        const { recoveryCode: code, keepsEarlierPassword } = removed
          ? await messageE2eeCoordinator.resetRecoveryAndRetireDevice(userId, removed.deviceId, password)
          : { ...(await messageE2eeCoordinator.resetMessageRecovery(userId, password)), keepsEarlierPassword: false };
        set({ setupCode: '', rotationCode: { code, keepsEarlierPassword } });
      },
      confirmCodeSaved: async (userId) => {
        if (get().rotationCode) return set({ rotationCode: null });
        await messageE2eeCoordinator.confirmMessageRecoveryCodeSaved(userId);
        set({ setupCode: '' });
        // One that began before still has the code.
        await load(userId).catch(() => {});
      },
    };
  },
);
