import { secureStore } from '@/native/secureStore';

const nameOf = (jobId: string) => `exerciseUploadToken:${jobId}`;

/** What opens an upload to its worker. It outlives the session that began the upload, so it lies in the key store only. */
export const uploadTokens = {
  get: (jobId: string) => secureStore.get(nameOf(jobId)),
  set: (jobId: string, token: string) => secureStore.set(nameOf(jobId), token),
  delete: (jobId: string) => secureStore.delete(nameOf(jobId)),
};
