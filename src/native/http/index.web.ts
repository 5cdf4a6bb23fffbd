import { sendWithBody } from './send';
import type { FormBody, HttpRequest, SendHttp } from './types';

/** A missing file rejects as itself: it must not pass for a lack of reception, or the request would be tried for ever. */
async function readFile({ uri, name, type }: { uri: string; name: string; type: string }): Promise<File> {
  const answer = await fetch(uri).catch(() => undefined);
  if (!answer?.ok) throw new Error(`The file "${name}" can't be read.`);
  return new File([await answer.blob()], name, { type });
}

async function toFormData({ parts }: FormBody): Promise<FormData> {
  const form = new FormData();
  for (const part of parts) form.append(part.name, 'file' in part ? await readFile(part.file) : part.value);
  return form;
}

const isOwnServer = (url: string) => new URL(url, location.href).origin === location.origin;

export const sendHttp = (async (request: HttpRequest) =>
  sendWithBody(
    isOwnServer(request.url) ? request : { ...request, extraHeaders: undefined },
    typeof request.body === 'object' ? await toFormData(request.body) : request.body,
  )) satisfies SendHttp;
