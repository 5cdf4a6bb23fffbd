import { secureRandomUuid } from './installation';

/** Options for `client.post`. */
interface Repeatable {
  idempotencyKey: string;
}

/**
 * For creates that aren't queued. When one fails, nobody knows whether it has arrived: the next try with the same
 * `content` carries the same key, by which the server knows it and answers with what it made the first time.
 *
 *     const once = createOnce();
 *     const { data } = await once({ title }, (options) => client.post('/api/notes/', { title }, options));
 *
 * Keep the function where the content is kept, in a store's actions for example. Two tries at the same time are one.
 */
export function createOnce() {
  const tries = new Map<string, { key: string; running?: Promise<unknown> }>();
  return async <Answer>(content: unknown, send: (options: Repeatable) => Promise<Answer>): Promise<Answer> => {
    const name = JSON.stringify(content);
    const known = tries.get(name) ?? { key: secureRandomUuid() };
    tries.set(name, known);
    known.running ??= send({ idempotencyKey: known.key }).then(
      (answer) => {
        tries.delete(name);
        return answer;
      },
      (error: unknown) => {
        known.running = undefined;
        throw error;
      },
    );
    return known.running as Promise<Answer>;
  };
}
