import { files } from '@/native/files';

/** Holds encrypted files on their way out, and opened ones. */
export const MEDIA_FOLDER = `${files.cacheFolder}message-e2ee-media/`;
