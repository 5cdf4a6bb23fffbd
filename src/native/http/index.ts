import { sendWithBody } from './send';
import type { FormBody, HttpRequest, SendHttp } from './types';

/** The phone reads each file itself while it sends. */
function toFormData({ parts }: FormBody): FormData {
  const form = new FormData();
  // React Native takes an address in place of the browser's Blob, which the types don't know.
  for (const part of parts) form.append(part.name, 'file' in part ? (part.file as unknown as Blob) : part.value);
  return form;
}

export const sendHttp = ((request: HttpRequest) =>
  sendWithBody(request, typeof request.body === 'object' ? toFormData(request.body) : request.body)) satisfies SendHttp;
