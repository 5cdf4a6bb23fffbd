import type { Files } from './types';

/** Somewhere in the browser where files can lie, named by their addresses. */
export interface FilePlace extends Pick<Files, 'info' | 'makeFolder' | 'list' | 'move' | 'delete'> {
  read(uri: string): Promise<Blob>;
  /** Readers never see half a file: it stands under its name once it is whole. */
  write(uri: string, content: ReadableStream<Uint8Array<ArrayBuffer>>): Promise<void>;
}
