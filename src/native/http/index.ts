import { files } from '../files';
import { sendWithBody } from './send';
import type { FormBody, HttpRequest, SendHttp } from './types';

/** Android tells of a missing file as of a lost connection, and the request would be tried for ever. */
async function requireFile({ uri, name }: { uri: string; name: string }): Promise<void> {
  const { exists } = await files.info(uri).catch(() => ({ exists: false }));
  if (!exists) throw new Error(`The file "${name}" can't be read.`);
}

/** The phone reads each file itself while it sends. */
async function toFormData({ parts }: FormBody): Promise<FormData> {
  const form = new FormData();
  for (const part of parts) {
    if ('file' in part) await requireFile(part.file);
    // React Native takes an address in place of the browser's Blob, which the types don't know.
    form.append(part.name, 'file' in part ? (part.file as unknown as Blob) : part.value);
  }
  return form;
}

export const sendHttp = (async (request: HttpRequest) =>
  sendWithBody(
    request,
    typeof request.body === 'object' ? await toFormData(request.body) : request.body,
  )) satisfies SendHttp;
