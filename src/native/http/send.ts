import { listenForLife } from '../listenForLife';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from './types';

/** XMLHttpRequest and not fetch: only it tells how much of an upload has left. */
export function sendWithBody(request: HttpRequest, body: string | FormData | undefined): Promise<HttpAnswer> {
  const { method, url, headers, extraHeaders, timeout = 0, longestSilence, signal, onUploadProgress } = request;
  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    const begunAt = Date.now();
    const noAnswer = () => {
      // Android tells of its time limit as of a lost connection.
      const isLate = timeout > 0 && Date.now() - begunAt >= timeout;
      reject(new NoAnswerError(isLate ? 'timeout' : 'network'));
    };
    const life = listenForLife(longestSilence, () => {
      reject(new NoAnswerError('timeout'));
      xhr.abort();
    });
    xhr.onloadend = life.stop;
    xhr.onload = () => {
      if (xhr.status === 0) return noAnswer();
      const date = /^date: (.+)/im.exec(xhr.getAllResponseHeaders())?.[1];
      resolve({ status: xhr.status, body: xhr.responseText, date });
    };
    xhr.onerror = noAnswer;
    xhr.onabort = noAnswer;
    xhr.ontimeout = () => reject(new NoAnswerError('timeout'));
    if (signal?.aborted) return noAnswer();
    signal?.addEventListener('abort', () => xhr.abort());
    if (longestSilence) xhr.onprogress = life.hear;
    if (body !== undefined) {
      xhr.upload.onprogress = ({ loaded, total, lengthComputable }) => {
        life.hear();
        onUploadProgress?.({ loaded, total: lengthComputable ? total : undefined });
      };
    }
    try {
      xhr.open(method, url);
      xhr.timeout = timeout;
      for (const [name, value] of Object.entries({ ...headers, ...extraHeaders })) {
        // Written by hand, a form's content type lacks the boundary between its parts.
        if (body instanceof FormData && name.toLowerCase() === 'content-type') continue;
        xhr.setRequestHeader(name, value);
      }
      xhr.send(body);
      life.hear();
    } catch {
      noAnswer();
    }
  });
}
