import { read } from '@/core/api/fields';

import type { DeviceLinkTranscript, MessageDeviceLinkPackage } from '../protocol/linkTexts';

export type DeviceLinkStatus = 'pending' | 'approved' | 'completed' | 'rejected' | 'expired';

/** One device's request to be let in by another one, as the server has it. Byte values are base64. */
export interface MessageDeviceLinkRecord extends DeviceLinkTranscript {
  status: DeviceLinkStatus;
  // The device that asks.
  installationId: string;
  platform: string;
  identityKey: string;
  signingKey: string;
  notificationPublicKey: string;
  /** Made for this request alone. */
  ephemeralPublicKey: string;
  requestSignature: string;
  /** The digits that both devices show. */
  comparisonCode: string;
  // The device that approved or rejected it; all empty until then.
  approverDeviceId: string;
  approverSigningKey: string;
  decisionAuthorization: string;
  decisionSignature: string;
  /** The vault's own signature under an approval. */
  recoveryApprovalSignature: string;
  expiresAt: string;
  decidedAt: string;
  completedAt: string;
  /** The devices that the new one took the place of. */
  retiredDeviceIds: string[];
  createdAt: string;
  updatedAt: string;
}

function toPackage(answer: unknown): MessageDeviceLinkPackage | null {
  if (typeof answer !== 'object' || answer === null) return null;
  const { text } = read(answer);
  return {
    suite: text('suite'),
    ephemeralPublicKey: text('ephemeralPublicKey'),
    nonce: text('nonce'),
    ciphertext: text('ciphertext'),
    digest: text('digest'),
    completionPublicKey: text('completionPublicKey'),
  };
}

export function normalizeMessageDeviceLink(answer: unknown): MessageDeviceLinkRecord {
  const { text, number, value } = read(answer);
  const retired = value('retiredDeviceIds');
  return {
    id: text('id'),
    status: (text('status') || 'expired') as DeviceLinkStatus,
    deviceId: text('deviceId'),
    installationId: text('installationId'),
    platform: text('platform'),
    identityKey: text('identityKey'),
    signingKey: text('signingKey'),
    notificationPublicKey: text('notificationPublicKey'),
    ephemeralPublicKey: text('ephemeralPublicKey'),
    requestAuthorization: text('requestAuthorization'),
    requestSignature: text('requestSignature'),
    requestDigest: text('requestDigest'),
    comparisonCode: text('comparisonCode'),
    vaultId: text('vaultId'),
    vaultEpoch: number('vaultEpoch'),
    approverDeviceId: text('approverDeviceId'),
    approverSigningKey: text('approverSigningKey'),
    decisionAuthorization: text('decisionAuthorization'),
    decisionDigest: text('decisionDigest'),
    decisionSignature: text('decisionSignature'),
    recoveryApprovalSignature: text('recoveryApprovalSignature'),
    package: toPackage(value('package')),
    expiresAt: text('expiresAt'),
    decidedAt: text('decidedAt'),
    completedAt: text('completedAt'),
    retiredDeviceIds: Array.isArray(retired) ? retired.map(String) : [],
    createdAt: text('createdAt'),
    updatedAt: text('updatedAt'),
  };
}
