import { inTurn } from '@/core/inTurn';
import { tabs } from '@/native/tabs';

/** All tabs are one device: work under the same name runs one after another, whichever of them asks for it. */
export const alone = <Result>(name: string, work: () => Promise<Result>): Promise<Result> =>
  inTurn(
    `message-device:${name}`,
    () =>
      new Promise((resolve, reject) => {
        const handOn = tabs.takeLead(`message-device:${name}`, () => {
          work()
            .then(resolve, reject)
            .finally(() => handOn());
        });
      }),
  );
