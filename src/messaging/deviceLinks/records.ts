import { read } from '@/core/api/fields';
import { byPhoneClock } from '@/core/api/serverClock';

export const DEVICE_LINK_REVIEW_ROUTE_PREFIX = '/settings/message-recovery/link/';

/** A new device that asks to be let in, as far as it is announced. Nothing here is checked: its own screen does that. */
export interface PendingDeviceLinkSummary {
  id: string;
  status: 'pending';
  deviceId: string;
  installationId: string;
  platform: string;
  expiresAt: string;
  /** "" when the server gives no date. */
  createdAt: string;
  updatedAt: string;
  /** The screen on which it is decided. */
  route: string;
}

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
const LONGEST_PLATFORM = 32;

const timeOf = (date: string): number => Date.parse(date) || 0;

function toSummary(answer: object): PendingDeviceLinkSummary | null {
  const { text } = read(answer);
  const trimmed = (name: string) => text(name).trim();
  const date = (name: string) => (Number.isNaN(Date.parse(trimmed(name))) ? '' : trimmed(name));
  const id = trimmed('id').toLowerCase();
  if (!UUID.test(id) || trimmed('status').toLowerCase() !== 'pending' || !date('expiresAt')) return null;
  const createdAt = date('createdAt');
  return {
    id,
    status: 'pending',
    deviceId: trimmed('deviceId'),
    installationId: trimmed('installationId'),
    platform: trimmed('platform').slice(0, LONGEST_PLATFORM),
    expiresAt: date('expiresAt'),
    createdAt,
    updatedAt: date('updatedAt') || createdAt,
    route: DEVICE_LINK_REVIEW_ROUTE_PREFIX + encodeURIComponent(id),
  };
}

/** When it ends by the phone's clock; 0 for an unreadable date. */
export const endOf = ({ expiresAt }: { expiresAt: string }): number => byPhoneClock(timeOf(expiresAt));

export const actionableDeviceLinks = (
  summaries: readonly PendingDeviceLinkSummary[],
  now = Date.now(),
): PendingDeviceLinkSummary[] => summaries.filter((summary) => endOf(summary) > now);

interface NormalizeOptions {
  now?: number;
  /** No device announces its own request. */
  currentInstallationId?: string | null;
}

/** What the user can decide on, newest first. */
export function normalizePendingDeviceLinks(
  answer: unknown,
  { now, currentInstallationId }: NormalizeOptions = {},
): PendingDeviceLinkSummary[] {
  const summaries = read(Array.isArray(answer) ? { requests: answer } : answer).list('requests', toSummary);
  const latest = new Map<string, PendingDeviceLinkSummary>();
  for (const summary of actionableDeviceLinks(summaries, now)) {
    if (currentInstallationId && summary.installationId === currentInstallationId) continue;
    const known = latest.get(summary.id);
    if (!known || timeOf(summary.updatedAt) >= timeOf(known.updatedAt)) latest.set(summary.id, summary);
  }
  return [...latest.values()].sort((a, b) => timeOf(b.createdAt) - timeOf(a.createdAt));
}

const EVENTS = ['requested', 'approved', 'rejected', 'completed'].map((what) => `message.device_link_${what}`);

/** Whether a frame of the messaging socket says that some device link has changed. */
export const isDeviceLinkRealtimeEvent = (event: unknown): boolean =>
  EVENTS.includes(String((Object(event) as { type?: unknown }).type));

const PLATFORMS = new Map([
  ['android', 'Android device'],
  ['ios', 'iPhone or iPad'],
  ['web', 'Web browser'],
]);

export const platformLabel = (platform: string): string => PLATFORMS.get(platform.trim().toLowerCase()) ?? 'New device';
