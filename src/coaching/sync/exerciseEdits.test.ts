import { server } from '@/native/http/fake';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { pathOf } from './exerciseEdits';

test('an exercise that has to be looked up first is not changed once somebody else has signed in', async () => {
  startOver();
  const added = { sessionId: '1', clientId: 'mine', name: 'Squat', place: 0, exercise: {} };
  const target = { sessionId: '1', exerciseId: 'mine', added };
  let isCurrent = true;
  server.answer = () => json({ exercises: [{ id: 7, exerciseName: 'Squat' }] });
  expect(await pathOf(target, () => isCurrent)).toBe('/api/coaching/sessions/1/exercises/7/');
  server.answer = () => {
    isCurrent = false;
    return json({ exercises: [] });
  };
  await expect(pathOf(target, () => isCurrent)).rejects.toThrow('The signed-in account has changed.');
});

test('an exercise is found again after one before it was removed', async () => {
  startOver();
  const added = { sessionId: '1', clientId: 'mine', name: 'Leg Press', place: 2, exercise: {} };
  server.answer = () =>
    json({
      exercises: [
        { id: 2, exerciseName: 'Row' },
        { id: 3, exerciseName: 'Leg Press' },
      ],
    });
  expect(await pathOf({ sessionId: '1', exerciseId: 'mine', added }, () => true)).toMatch(/\/exercises\/3\/$/);
});
