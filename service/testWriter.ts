// Run by data.test.ts, which kills it: writes without end and says what is saved.
import { Data } from './data';
import { defineTable } from './table';

export const parents = defineTable<{ id: string; text: string }>('parents', String);
export const children = defineTable<{ id: string; parentId: string }>('children', String);

async function write(dataDir: string): Promise<void> {
  process.stdout.write('begins\n');
  const data = await Data.open(dataDir);
  await data.startSaving();
  for (;;) {
    const { id } = data.table(parents).insert({ text: 'x'.repeat(10_000) });
    data.table(children).insert({ parentId: id });
    // One save covers the parent and its child. The id is printed only after it, so each printed
    // id belongs to a pair whose save has finished.
    await data.save();
    process.stdout.write(`${id}\n`);
  }
}

// Importing the two tables from here doesn't start the endless loop.
if (require.main === module) {
  write(process.argv[2]!).catch((error: Error) => {
    // Exits from the callback, so that the message is written out before the process ends.
    process.stdout.write(`${error.message}\n`, () => process.exit(1));
  });
}
