import { ApiRequestError } from './apiRequest';
import { createChangeOnce } from './changeOnce';

const refusal = new ApiRequestError('Refused', { status: 400, data: null });
const silence = new ApiRequestError('Network Error');
const busy = new ApiRequestError('Busy', { status: 503, data: null });

/** A server that makes the change or not, and then answers or not. */
const tries = {
  'the answer gets lost': { makes: true, error: silence },
  'the server breaks down after it': { makes: true, error: busy },
  'the request gets lost': { makes: false, error: silence },
  'another phone was first': { makes: false, error: refusal, isMadeElsewhere: true },
};

it.each(Object.entries(tries))('makes a change once where %s', async (_, { makes, error, ...other }) => {
  let made = 'isMadeElsewhere' in other ? 1 : 0;
  let isFirst = true;
  const change = async () => {
    if (made > 0 && !isFirst) throw new Error('It was sent again.');
    if (makes || !isFirst) made += 1;
    if (isFirst) {
      isFirst = false;
      throw error;
    }
  };
  await createChangeOnce()('thing', { change, isMade: async () => made > 0 });
  expect(made).toBe(1);
});

it('passes a refusal on, and asks before the next try', async () => {
  const changeOnce = createChangeOnce();
  const change = jest.fn().mockRejectedValue(refusal);
  await expect(changeOnce('thing', { change, isMade: async () => false })).rejects.toBe(refusal);
  await changeOnce('thing', { change, isMade: async () => true });
  expect(change).toHaveBeenCalledTimes(1);
});
