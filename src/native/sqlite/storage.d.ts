declare module '@journeyapps/wa-sqlite/src/examples/OPFSWriteAheadVFS.js' {
  import { Base } from '@journeyapps/wa-sqlite/src/VFS.js';

  export class OPFSWriteAheadVFS extends Base {
    static create(name: string, engineModule: object): Promise<OPFSWriteAheadVFS>;
  }
}

declare module '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js' {
  import { Base } from '@journeyapps/wa-sqlite/src/VFS.js';

  export class OPFSCoopSyncVFS extends Base {
    static create(name: string, engineModule: object): Promise<OPFSCoopSyncVFS>;
  }
}

/** Only workers have it. */
declare const FileSystemSyncAccessHandle: { prototype: object };
