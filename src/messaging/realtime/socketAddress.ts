import { BASE_URL } from '@/core/api/address';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';

const DEFAULT_PATH = '/ws/messages/';

/** The server's socket address, without "/" at its end; by default where the API is. */
const SOCKET_BASE = (
  process.env.EXPO_PUBLIC_REALTIME_URL || BASE_URL.replace(/^http/i, 'ws').replace(/\/api\/?$/, '')
).replace(/\/$/, '');

/** Good for one socket, which has to open soon. */
export async function fetchSocketAddress(): Promise<string> {
  const { data } = await client.post('/api/messages/socket-ticket/');
  const { text } = read(data);
  const ticket = text('ticket');
  if (!ticket) throw new Error('Realtime ticket endpoint returned no ticket.');
  const path = text('wsPath') || DEFAULT_PATH;
  return `${SOCKET_BASE}${path.startsWith('/') ? '' : '/'}${path}?ticket=${encodeURIComponent(ticket)}`;
}
