import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { settle } from '@/testing/answers';

import { createMessageBook } from './book';
import type { NormalizedMessageEvent } from './fromServer';
import type { MessageAccess, MessageState } from './state';

it('asks again for a photo that got lost on its way', async () => {
  let state = { messagesByConversation: {} } as MessageState;
  const set = (change: object | ((now: MessageState) => object)) =>
    (state = { ...state, ...(typeof change === 'function' ? change(state) : change) });
  const book = createMessageBook({ get: () => state, set, isCurrent: () => true } as unknown as MessageAccess);
  const materialize = jest.spyOn(messageE2eeCoordinator, 'materializeMessageAttachment');
  jest.spyOn(console, 'warn').mockImplementation(() => {});

  materialize.mockRejectedValueOnce(new Error('Network request failed'));
  const message = { id: 'm', createdAt: '', attachments: [{ fileUrl: null }], reactions: [] };
  book.add('a', [{ type: 'message', message, file: {} } as unknown as NormalizedMessageEvent]);
  await settle();
  materialize.mockResolvedValue({ uri: 'file:///cache/lake.jpg' } as never);
  book.fetchMissingFiles();
  await settle();
  expect(state.messagesByConversation.a).toMatchObject([{ attachments: [{ fileUrl: 'file:///cache/lake.jpg' }] }]);

  book.fetchMissingFiles();
  expect(materialize).toHaveBeenCalledTimes(2);
});
