// For tries by hand: npx tsx scripts/longConversation/main.ts
import { rm } from 'node:fs/promises';
import { join, relative } from 'node:path';

import { prepareLongConversation, RECOVERY_PASSWORD } from './prepare';

const dataDir = join(__dirname, '../../build/long-conversation');

async function main(): Promise<void> {
  // Done before the service opens the folder, so that nothing of an earlier try stays.
  await rm(dataDir, { recursive: true, force: true });
  const { long, short } = await prepareLongConversation(dataDir);
  console.log(`Start the service with them: DATA_DIR=${relative(process.cwd(), dataDir)} npm start`);
  console.log(`Sign in as ana, open Messages and enter the recovery password "${RECOVERY_PASSWORD}".`);
  // This number is plain text and has to agree with the default count of prepareLongConversation.
  console.log(`10,000 messages with ben: /messages/${long}`);
  console.log(`50 messages with coach: /messages/${short}`);
}

// Setting the exit code, in place of calling exit, lets pending output be written first.
main().catch((error: Error) => {
  console.error(error);
  process.exitCode = 1;
});
