import { createAccountStore } from '@/core/accountStore';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

type Answer<Name extends 'listRegisteredMessageDevices' | 'getMessageRecoveryStatus'> = Awaited<
  ReturnType<(typeof messageE2eeCoordinator)[Name]>
>;
export type MessageDevice = Answer<'listRegisteredMessageDevices'>[number];
export type RecoveryStatus = Answer<'getMessageRecoveryStatus'>;

interface NewCode {
  code: string;
  /** The removal had begun before, with another password: that one counts. */
  keepsEarlierPassword: boolean;
}

interface MessageSecurityState {
  /** Null until the server has answered. */
  devices: MessageDevice[] | null;
  status: RecoveryStatus | null;
  /** Of a vault that was just made. It comes again with each status until the user has saved it. */
  newCode: NewCode | null;
}

/** They reject with what to tell the user. */
interface MessageSecurityActions {
  load(userId: number): Promise<void>;
  /** `replacesPassword`: also when an earlier setup waits with another one. */
  setUp(userId: number, password: string, replacesPassword: boolean): Promise<void>;
  /** Removes a device with the former keys, if one is given. */
  rotate(userId: number, password: string, removed?: MessageDevice): Promise<void>;
  confirmCodeSaved(userId: number): Promise<void>;
}

const newCode = (code: string, keepsEarlierPassword = false): NewCode | null =>
  code ? { code, keepsEarlierPassword } : null;

const initial: MessageSecurityState = { devices: null, status: null, newCode: null };

export const useMessageSecurityStore = createAccountStore<MessageSecurityState, MessageSecurityActions>(
  initial,
  ({ set }) => {
    /** Only the load that began last may tell how things are. */
    let latest = 0;

    const load = async (userId: number) => {
      const own = ++latest;
      const [devices, status] = await Promise.all([
        messageE2eeCoordinator.listRegisteredMessageDevices(userId),
        messageE2eeCoordinator.getMessageRecoveryStatus(userId),
      ]);
      if (own !== latest) return;
      const { pendingRecoveryCode: code } = status;
      // Only the removal itself knows whose password counts.
      set(({ newCode: shown }) => ({ devices, status, newCode: shown?.code === code ? shown : newCode(code) }));
    };

    return {
      load,
      setUp: async (userId, password, replacesPassword) => {
        const options = { replacesPassword };
        const made = await messageE2eeCoordinator.setupMessageRecovery(userId, password, undefined, options);
        set({ newCode: newCode(made.outcome === 'recovery_code' ? made.recoveryCode : '') });
      },
      rotate: async (userId, password, removed) => {
        const { recoveryCode: code, keepsEarlierPassword } = removed
          ? await messageE2eeCoordinator.resetRecoveryAndRetireDevice(userId, removed.deviceId, password)
          : { ...(await messageE2eeCoordinator.resetMessageRecovery(userId, password)), keepsEarlierPassword: false };
        set({ newCode: newCode(code, keepsEarlierPassword) });
      },
      confirmCodeSaved: async (userId) => {
        await messageE2eeCoordinator.confirmMessageRecoveryCodeSaved(userId);
        set({ newCode: null });
        // One that began before still has the code.
        await load(userId).catch(() => {});
      },
    };
  },
);
