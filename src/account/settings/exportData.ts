import { client } from '@/core/api/client';

/** The server sends a copy of everything to the viewer's e-mail address. */
export async function requestDataExport(): Promise<void> {
  await client.post('/api/me/export/');
}
