import { useState } from 'react';
import { act, fireEvent, render, screen } from '@testing-library/react';

import { settle } from '@/testing/answers';

import { DragList } from './DragList';

const HEIGHT = 50;

function Letters() {
  const [letters, setLetters] = useState(['a', 'b', 'c', 'd']);
  const move = (letter: string, places: number) => {
    const others = letters.filter((other) => other !== letter);
    others.splice(letters.indexOf(letter) + places, 0, letter);
    setLetters(others);
  };
  return (
    <DragList
      items={letters}
      keyOf={(letter) => letter}
      nameOf={(letter) => letter}
      rowHeight={HEIGHT}
      onMove={move}
      renderItem={(letter) => <p>{letter}</p>}
    />
  );
}

const order = () => [...document.querySelectorAll('p')].map(({ textContent }) => textContent).join('');

interface Move {
  /** Which row is taken, and by how many rows it is moved. */
  row: number;
  rows: number;
  by?: 'touch' | 'mouse';
  restMs?: number;
  end?: 'pointerup' | 'pointercancel';
}

async function drag({ row, rows, by = 'touch', restMs = 150, end = 'pointerup' }: Move) {
  const target = document.querySelectorAll('p')[row]!;
  const send = (type: string, at: number) => {
    const event = new Event(type, { bubbles: true });
    const pointer = { pointerId: 1, isPrimary: true, button: 0, pointerType: by, clientY: (at + 0.5) * HEIGHT };
    act(() => void target.dispatchEvent(Object.assign(event, pointer)));
  };
  send('pointerdown', row);
  await act(() => settle(restMs));
  send('pointermove', row + rows);
  send(end, row + rows);
}

it.each<[string, Move, string]>([
  ['a finger that has rested', { row: 0, rows: 2 }, 'bcad'],
  ['a finger on its way up, beyond the first row', { row: 2, rows: -7 }, 'cabd'],
  ['less than half a row', { row: 1, rows: 0.4 }, 'abcd'],
  ['a finger that scrolls', { row: 0, rows: 2, restMs: 0 }, 'abcd'],
  ['a finger that is taken away', { row: 0, rows: 2, end: 'pointercancel' }, 'abcd'],
  ['a mouse, at once', { row: 3, rows: -1, by: 'mouse', restMs: 0 }, 'abdc'],
])('%s', async (_, move, expected) => {
  render(<Letters />);
  await drag(move);
  expect(order()).toBe(expected);
});

it('is arranged by keys as well', () => {
  render(<Letters />);
  fireEvent.keyDown(screen.getByRole('slider', { name: 'Place of b' }), { key: 'ArrowDown' });
  expect(order()).toBe('acbd');
});
