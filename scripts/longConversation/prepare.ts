import { testService } from '../../service/testService';
import { fillConversation } from './fill';
import { newReader } from './readers';

/** Opens the encrypted messages of ana, ben and coach in these data. */
export const RECOVERY_PASSWORD = 'long talks by the river';

/**
 * Fills a data folder for `startService`, in place of what it holds: ana has a long conversation with ben, and one of 50
 * messages with coach to compare it with.
 */
export async function prepareLongConversation(dataDir: string, count = 10_000) {
  const service = await testService({ dataDir, fresh: true });
  const newOne = (username: string) => newReader(service, username, RECOVERY_PASSWORD);
  const [ana, ben, coach] = [await newOne('ana'), await newOne('ben'), await newOne('coach')];
  const long = await fillConversation(service, [ana, ben], count);
  const short = await fillConversation(service, [ana, coach], 50);
  await service.data.startSaving();
  await service.app.close();
  return { long, short };
}
