import { readFile } from '../files/browserFiles';
import { sendWithBody } from './send';
import type { FormBody, HttpRequest, SendHttp } from './types';

/** A missing file rejects as itself: it must not pass for a lack of reception, or the request would be tried for ever. */
async function openPart({ uri, name, type }: { uri: string; name: string; type: string }): Promise<File> {
  try {
    return new File([await readFile(uri)], name, { type });
  } catch (cause) {
    throw new Error(`The file "${name}" can't be read.`, { cause });
  }
}

async function toFormData({ parts }: FormBody): Promise<FormData> {
  const form = new FormData();
  for (const part of parts) form.append(part.name, 'file' in part ? await openPart(part.file) : part.value);
  return form;
}

const isOwnServer = (url: string) => new URL(url, location.href).origin === location.origin;

export const sendHttp = (async (request: HttpRequest) =>
  sendWithBody(
    isOwnServer(request.url) ? request : { ...request, extraHeaders: undefined },
    typeof request.body === 'object' ? await toFormData(request.body) : request.body,
  )) satisfies SendHttp;
