/*
 * Checks the Strava row against a faked server, first with a removal that fails and then with one
 * that works. The real store runs in between, so the test covers the way from the button to the
 * dialog and the text.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useStravaStore } from '@/running/strava/store';
import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { StravaRow } from './StravaRow';

test('a link that could not be removed is still there, and the person hears of it', async () => {
  startOver();
  useStravaStore.setState({ configured: true, connected: true, athleteName: 'Ana R.' });
  render(<StravaRow />);
  const disconnect = () =>
    act(async () => {
      fireEvent.click(screen.getByRole('button', { name: 'Disconnect Strava' }));
      await settle();
    });

  // With a 500 the link must survive: the dialog says so and the row still names the athlete.
  server.answer = () => json({}, 500);
  await disconnect();
  expect(useDialogStore.getState().config?.title).toBe('Strava is still connected');
  expect(screen.getByText('Connected as Ana R. — new runs import automatically')).toBeTruthy();

  // The same press now succeeds, and the button turning to 'Connect Strava' shows that the failure
  // before has blocked nothing.
  server.answer = () => json({});
  await disconnect();
  expect(screen.getByRole('button', { name: 'Connect Strava' })).toBeTruthy();
});
