const MIB = 1_048_576;

/** A size for people, such as "5.0 MB" or "1.50 GB". */
export function formatBytes(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes <= 0) return '0 MB';
  const mib = bytes / MIB;
  if (mib < 1024) return `${mib.toFixed(mib < 100 ? 1 : 0)} MB`;
  const gib = mib / 1024;
  return `${gib.toFixed(gib < 10 ? 2 : 1)} GB`;
}
