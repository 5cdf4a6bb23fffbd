import { getActiveViewerScope } from '../session/viewer';

const signingNames = ['awsaccesskeyid', 'expires', 'signature', 'policy', 'key-pair-id', 'access', 'token'];

function isSigning(name: string): boolean {
  const lower = name.toLowerCase();
  return signingNames.includes(lower) || lower.startsWith('x-amz-') || lower.startsWith('x-goog-');
}

/**
 * What a file is kept under for the viewer of this moment. The server signs its addresses anew each time, so the
 * signature doesn't count; neither does the order of the parameters.
 */
export function mediaCacheKeyForUrl(address: string): string {
  const scope = getActiveViewerScope();
  let url: URL;
  try {
    url = new URL(address);
  } catch {
    return `${scope}::${address.split('#')[0]}`;
  }
  const params = [...url.searchParams]
    .filter(([name]) => !isSigning(name))
    .sort(([nameA, valueA], [nameB, valueB]) => nameA.localeCompare(nameB) || valueA.localeCompare(valueB));
  const query = new URLSearchParams(params).toString();
  return `${scope}::${url.protocol}//${url.host}${url.pathname}${query && `?${query}`}`;
}

/** The ending of an address, with its dot. */
export function extensionOf(address: string, fallback: string): string {
  const [path = ''] = address.split(/[?#]/);
  return /\.[a-z\d]{2,8}$/i.exec(path)?.[0].toLowerCase() ?? fallback;
}
