import { tabs } from '@/native/tabs';

import { inTurn } from './inTurn';

/** All tabs are one device: work under the same name runs one after another, whichever of them asks for it. */
export const alone = <Result>(name: string, work: () => Promise<Result>): Promise<Result> =>
  inTurn(
    `alone:${name}`,
    () =>
      new Promise((resolve, reject) => {
        const handOn = tabs.takeLead(`alone:${name}`, () => {
          work()
            .then(resolve, reject)
            .finally(() => handOn());
        });
      }),
  );
