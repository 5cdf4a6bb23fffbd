import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { answerLater, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useCheckInStore } from './checkInStore';

const checkIn = () => useCheckInStore.getState();
const signIn = (viewerId: number) => {
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
};

test("a closed week stays closed for whoever closed it, and a silent plan doesn't hold up Home", async () => {
  startOver(1);
  answerLater();
  checkIn().close('2027-01-04');

  signIn(1);
  expect(checkIn()).toMatchObject({ closedWeek: undefined, hasAsked: false });
  await checkIn().load();
  expect(checkIn()).toMatchObject({ closedWeek: '2027-01-04', hasAsked: true });

  signIn(2);
  server.answer = noAnswer;
  await checkIn().load();
  expect(checkIn().closedWeek).toBeNull();
});
