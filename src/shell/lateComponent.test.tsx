/*
 * Checks that a component whose code loads on first mount shows its placeholder, then itself, and
 * that a failed load surfaces in the boundary around it.
 */
import { act, render, screen } from '@testing-library/react';

import { ErrorBoundary } from './root/ErrorBoundary';
import { lateComponent } from './lateComponent';

const Greeting = ({ name }: { name: string }) => <p>Hello {name}</p>;

test('shows what waits until its code is there, and itself at once from then on', async () => {
  // The promise's resolver is handed out here, so the test decides when the code arrives.
  let bring = (_: typeof Greeting) => {};
  const load = jest.fn(() => new Promise<typeof Greeting>((resolve) => (bring = resolve)));
  const Late = lateComponent(load, () => <p>Soon</p>);

  const first = render(<Late name="Ana" />);
  expect(first.container.textContent).toBe('Soon');
  await act(async () => bring(Greeting));
  screen.getByText('Hello Ana');
  first.unmount();

  // A fresh mount starts from the component that the first load stored, so the text is there
  // without waiting.
  render(<Late name="Ben" />);
  screen.getByText('Hello Ben');
  expect(load).toHaveBeenCalledTimes(1);
});

test('tells the error boundary when its code cannot be loaded', async () => {
  // React logs errors that a boundary catches, which would clutter the test output.
  const log = jest.spyOn(console, 'error').mockImplementation(() => {});
  const Late = lateComponent<object>(() => Promise.reject(new Error('gone')));
  await act(
    async () =>
      void render(
        <ErrorBoundary>
          <Late />
        </ErrorBoundary>,
      ),
  );
  screen.getByText('Something went wrong');
  log.mockRestore();
});
