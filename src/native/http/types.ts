export type FormPart =
  { name: string; value: string } | { name: string; file: { uri: string; name: string; type: string } };

/** A multipart body. Files are given by address: a local one, or what a picker answered. */
export interface FormBody {
  parts: FormPart[];
}

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  headers: Record<string, string>;
  /**
   * What helps only a server that knows it. A browser leaves these out for any other than the page's own: elsewhere a
   * server may refuse the whole request because of a header that it doesn't know.
   */
  extraHeaders?: Record<string, string>;
  body?: string | FormBody;
  /** Milliseconds for all of it. */
  timeout?: number;
  /** Milliseconds in which nothing leaves and nothing arrives. With neither, it waits as long as the connection does. */
  longestSilence?: number;
  /** Ends the request, which then rejects as one without an answer. */
  signal?: AbortSignal;
  onUploadProgress?(progress: { loaded: number; total?: number }): void;
}

export interface HttpAnswer {
  status: number;
  body: string;
  /** When the server answered, by its own clock. A browser only tells it of the page's own server. */
  date?: string;
}

/** Rejects with `NoAnswerError` when no answer came; every status is an answer. */
export type SendHttp = (request: HttpRequest) => Promise<HttpAnswer>;

export class NoAnswerError extends Error {
  constructor(readonly reason: 'network' | 'timeout') {
    super(reason === 'timeout' ? 'The request ran into its timeout' : 'Network Error');
    this.name = 'NoAnswerError';
  }
}
