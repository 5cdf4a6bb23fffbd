/*
 * Renders the form pieces together in a DOM and checks them by role, as a screen reader would find
 * them: what each shows as chosen, and which value a press reports. A second test takes one button
 * through its states. The pieces come from the folder's index, so its exports are exercised too.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { DayDots, ErrorBox, GENDER_OPTIONS, PrimaryButton, Segmented, SPORT_OPTIONS, SportGrid } from '.';

const isChecked = (element: HTMLElement) => element.getAttribute('aria-checked') === 'true';

// All three choosers share one `report`, so `pressed` holds their values in the order of the
// clicks.
test('the pieces show what they are given, and report every press', () => {
  const pressed: string[] = [];
  const report = (value: string) => void pressed.push(value);
  render(
    <>
      <SportGrid options={SPORT_OPTIONS} selected={new Set(['running', 'chess'])} onToggle={report} />
      <DayDots value="4" onPress={report} />
      <Segmented options={GENDER_OPTIONS} value="" onChange={report} />
      <ErrorBox message="" />
    </>,
  );
  // "chess" is in the selected set but no option has it, so Running is the one card that is
  // checked.
  expect(
    screen
      .getAllByRole('checkbox')
      .filter(isChecked)
      .map((card) => card.textContent),
  ).toEqual([expect.stringContaining('Running')]);
  expect(
    screen
      .getAllByRole('radio')
      .filter(isChecked)
      .map((dot) => dot.textContent),
  ).toEqual(['4']);
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Prefer not');
  expect(screen.queryByRole('alert')).toBeNull();

  fireEvent.click(screen.getByRole('checkbox', { name: /Running/ }));
  fireEvent.click(screen.getByRole('radio', { name: '4 days' }));
  // Pressing the segment that is already chosen is reported as well.
  fireEvent.click(screen.getByRole('tab', { selected: true }));
  expect(pressed).toEqual(['running', '4', '']);
});

test('a button that is busy or off takes no press', () => {
  const onPress = jest.fn();
  const button = (state: object) => <PrimaryButton label="Save" onPress={onPress} {...state} />;
  const { rerender } = render(button({ loading: true }));
  fireEvent.click(screen.getByRole('button'));
  rerender(button({ disabled: true }));
  fireEvent.click(screen.getByRole('button'));
  expect(onPress).not.toHaveBeenCalled();
  // The same handler works once neither state is set, which shows that the silence before came
  // from `loading` and `disabled`.
  rerender(button({}));
  fireEvent.click(screen.getByRole('button'));
  expect(onPress).toHaveBeenCalledTimes(1);
});
