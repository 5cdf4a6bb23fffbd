export interface FileInfo {
  exists: boolean;
  /** Bytes; missing for folders. */
  size?: number;
}

/**
 * Files and folders are named by local addresses, as `cacheFolder` and `documentsFolder` begin them. Such an address
 * also works wherever a remote one does: in pictures, videos and playlists.
 */
export interface Files {
  /** Ends with "/". The system may empty it. */
  cacheFolder: string;
  /** Ends with "/". */
  documentsFolder: string;
  /** Resolves once pictures and videos can be shown from local addresses. */
  ready(): Promise<void>;
  info(uri: string): Promise<FileInfo>;
  /** With its parents; an existing folder is fine. */
  makeFolder(uri: string): Promise<void>;
  /** Names of what the folder holds; empty when it is missing. */
  list(folder: string): Promise<string[]>;
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** A file, also one that a picker gave, or a folder with all it holds; quiet when missing. */
  delete(uri: string): Promise<void>;
  readText(uri: string): Promise<string>;
  writeText(uri: string, text: string): Promise<void>;
  readBytes(uri: string): Promise<Uint8Array>;
  writeBytes(uri: string, bytes: Uint8Array): Promise<void>;
  /** Bytes, or null when the device doesn't tell. */
  freeSpace(): Promise<number | null>;
  /** Stores the answer's body whatever its status, and gives the status. */
  download(url: string, to: string): Promise<{ status: number }>;
  /** The system's second way, for devices that fail in the first. Rejects unless the server has the file. */
  downloadOtherwise(url: string, to: string): Promise<void>;
}
