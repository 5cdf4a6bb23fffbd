/*
 * Drives the stepper as a user would, by its buttons and its text field, and looks at the numbers
 * it hands out. A small host keeps the value, since the stepper itself shows only what it is
 * given. Covered are rounding and limits, reading typed text, refusing it, and where the focus
 * goes afterwards.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';

import { WorkoutValueStepper, type WorkoutValueStepperProps } from './WorkoutValueStepper';

const onChange = jest.fn();
// One mock serves all tests, so calls left from an earlier one would be counted in the next.
beforeEach(() => onChange.mockClear());

function Stepper({ value: first, ...stepper }: Omit<WorkoutValueStepperProps, 'accessibilityLabel' | 'onChange'>) {
  const [value, setValue] = useState(first);
  // Reports the change and then feeds it back as the new value, so that a second press starts from
  // the result of the first.
  const change = (changed: number) => {
    onChange(changed);
    setValue(changed);
  };
  return <WorkoutValueStepper {...stepper} value={value} accessibilityLabel="load" onChange={change} />;
}
const shown = () => screen.getByLabelText('load').getAttribute('aria-valuetext');
const press = (label: string) => fireEvent.click(screen.getByLabelText(label));

// 0.3 - 0.2 gives 0.09999999999999998 and has to come out as 0.1. NaN is shown as the minimum, 3:
// the minus is disabled there and reports nothing, and the plus gives 4.
test.each([
  [22.5, 2.5, {}, 20, 22.5],
  [0.3, 0.2, {}, 0.1, 0.3],
  [9, 2.5, { max: 10 }, 6.5, 9],
  [NaN, 1, { min: 3, max: 4 }, undefined, 4],
])('from %d in steps of %d %j: down to %d, and up again to %d', (value, step, limits, down, up) => {
  render(<Stepper value={value} step={step} {...limits} />);
  press('Decrease load');
  press('Increase load');
  expect(onChange.mock.calls.flat()).toEqual(down === undefined ? [up] : [down, up]);
});

// 9 + 2.5 would be 11.5 and is cut to 10. There the plus is disabled, so the second press reports
// nothing.
test('stops at its limits', () => {
  render(<Stepper value={9} step={2.5} max={10} />);
  press('Increase load');
  press('Increase load');
  expect(onChange.mock.calls).toEqual([[10]]);
});

// A comma is read in two ways: "62,5" with kg is a fraction, "1,200" without a unit has thousands.
// An empty field ends the typing without a change.
test.each([
  ['kg', '62.5', 62.5],
  ['kg', '62,5', 62.5],
  ['kg', ' 12.345 kg', 12.345],
  [undefined, '1,200', 1200],
  ['kg', '', undefined],
])('typed with the unit %s: "%s" is %d', (unit, text, expected) => {
  render(<Stepper value={20} step={1} unit={unit} max={5000} />);
  press('Edit load');
  const field = screen.getByLabelText<HTMLInputElement>('load');
  expect([field.value, document.activeElement]).toEqual(['20', field]);
  fireEvent.change(field, { target: { value: text } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(onChange.mock.calls).toEqual(expected === undefined ? [] : [[expected]]);
  expect(screen.getByLabelText('Edit load')).toBeTruthy();
});

// A click with `detail` 0 stands for the keyboard, and the focus returns to the button that opened
// the field. After a finger's click it is left on nothing that has a label.
test.each([
  ['the keyboard', 0, 'Edit load'],
  ['a finger', 1, null],
])('who opened the field by %s goes on from there', (_, detail, focused) => {
  render(<Stepper value={20} step={1} />);
  fireEvent.click(screen.getByLabelText('Edit load'), { detail });
  fireEvent.keyDown(screen.getByLabelText('load'), { key: 'Enter' });
  expect(document.activeElement?.getAttribute('aria-label') ?? null).toBe(focused);
});

// "7.5" fails because without kg only whole numbers are taken. Leaving the field neither closes it
// nor reports a number.
test.each(['7.5', '-5', '999', 'ten'])('"%s" is refused in its field, which says why', async (text) => {
  render(<Stepper value={20} step={1} max={500} />);
  press('Edit load');
  fireEvent.change(screen.getByLabelText('load'), { target: { value: text } });
  fireEvent.blur(screen.getByLabelText('load'));
  expect((await screen.findByRole('status')).textContent).toMatch(/^Enter /);
  expect([onChange.mock.calls, screen.getByLabelText<HTMLInputElement>('load').value]).toEqual([[], text]);
});

// The field opens with 12.35. Were that reported on leaving, a mere look would change 12.345.
test('looking at a rounded value in the field leaves the value as it is', () => {
  render(<Stepper value={12.345} step={1} unit="kg" />);
  expect(shown()).toBe('12.35 kg');
  press('Edit load');
  fireEvent.blur(screen.getByLabelText('load'));
  expect(onChange).not.toHaveBeenCalled();
});
