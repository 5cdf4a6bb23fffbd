import { act, fireEvent, render, screen } from '@testing-library/react';

import { downloads, storedFiles } from '@/native/files/fake';
import { settle } from '@/testing/answers';

import { CachedAvatar } from './CachedAvatar';

const settled = () => act(() => settle());
const address = (name: string) => `https://h.test/${name}.jpg`;
const shownAddress = () => document.querySelector('img')?.getAttribute('src');

beforeEach(() => {
  for (const name of ['ana', 'ben']) downloads.set(address(name), { body: name });
});

test('a picture comes from the server at first and from the device the next time', async () => {
  const { unmount } = render(<CachedAvatar uri={address('ana')} size={40} label="Ana" />);
  expect(shownAddress()).toBe(address('ana'));
  await settled();
  expect(storedFiles.size).toBe(1);
  expect(shownAddress()).toBe(address('ana'));
  unmount();

  const { rerender } = render(<CachedAvatar uri={address('ana')} size={40} label="Ana" />);
  expect(shownAddress()).toMatch(/^file:/);
  rerender(<CachedAvatar uri={address('ben')} size={40} download={false} />);
  expect(shownAddress()).toBe(address('ben'));
  await settled();
  expect(storedFiles.size).toBe(1);
  expect(screen.getByRole('img', { name: 'Profile picture' })).toBeTruthy();
});

test('without a picture, or with a broken one, the name speaks', () => {
  const { rerender } = render(<CachedAvatar uri={null} size={40} label="ana" />);
  expect(screen.getByRole('img', { name: 'ana profile picture' }).textContent).toBe('A');
  rerender(<CachedAvatar uri={address('ben')} size={40} label="ana" download={false} />);
  fireEvent.error(document.querySelector('img')!);
  expect(screen.getByRole('img', { name: 'ana profile picture' }).textContent).toBe('A');
});
