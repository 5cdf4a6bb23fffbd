/** What message encryption does for a session. Each call may reject. */
export interface MessagingDevice {
  /** Tells the server that this phone reads the user's messages again; false when it no longer may. */
  resumeStoredMessageDevice(userId: number): Promise<boolean>;
  /** Tells the server that nobody reads messages on this phone for now; false when it wasn't one of their devices. */
  suspendStoredMessageDevice(userId: number): Promise<boolean>;
  /** This phone stops being one of the user's messaging devices. */
  retireCurrentMessageDevice(userId: number): Promise<void>;
  /** Ends encryption in memory; `wipeLocal` also deletes the user's keys and messages from this phone. */
  logoutMessageE2eeUser(userId: number, options: { revokeDevice: boolean; wipeLocal: boolean }): Promise<void>;
}

let device: MessagingDevice | undefined;
let noteJoining: () => void;
/** Resolves once encryption has loaded: somebody may sign out before that. */
export const messagingDeviceHasJoined = new Promise<void>((resolve) => (noteJoining = resolve));

/** Message encryption joins here when it loads. */
export function registerMessagingDevice(joining: MessagingDevice): void {
  device = joining;
  noteJoining();
}

/** Undefined while nothing on this phone encrypts messages. */
export const getMessagingDevice = (): MessagingDevice | undefined => device;
