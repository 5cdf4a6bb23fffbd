import { files } from '@/native/files';

/** Whether something has to be fetched to be shown. In the browser the device's own files have web addresses too. */
export const isRemoteAddress = (address: string): boolean =>
  /^https?:\/\//i.test(address) && ![files.cacheFolder, files.documentsFolder].some((own) => address.startsWith(own));
