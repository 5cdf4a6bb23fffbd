/*
 * Checks that the choice of the playing card follows a post through its change of id. The hook is
 * fed cards as the list would report them, and `useIsActive` is asked through the same context
 * that rows use.
 */
import { act, renderHook } from '@testing-library/react';

import { normalizePost, type ActivityPostCard } from '../records';
import { CardsInViewContext, useCardsInView, useIsActive } from './cardsInView';

const film = (status: string) => [{ id: 'film', type: 'video', status, videoUrl: 'https://kavel.test/film.mp4' }];
const post = (id: string, media: object[] = []) => normalizePost({ id, media });

it('plays the film of a post that reaches the server while somebody looks at it', () => {
  const waiting = post('local:1', film('pending'));
  const other = post('7', film('ready'));
  const list = renderHook(
    ({ items, published }: { items: ActivityPostCard[]; published: Record<string, string> }) =>
      useCardsInView(true, { items, published }),
    { initialProps: { items: [waiting, other], published: {} } },
  );
  const { store, watches } = list.result.current;
  act(() => watches[0]!.onChange([waiting, other]));
  // Mounts a fresh reader for each question, so the answer is the store's state at that moment.
  const activeOf = (id: string) =>
    renderHook(() => useIsActive(id), {
      wrapper: ({ children }) => <CardsInViewContext value={store}>{children}</CardsInViewContext>,
    }).result.current;
  // The waiting post is first in view, but its film is pending, so the next card with a playable
  // one is chosen.
  expect([activeOf('local:1'), activeOf('7')]).toEqual([false, true]);

  // No new report from the list comes here: the stored card has to be replaced through
  // `published`.
  list.rerender({ items: [post('9', film('ready')), other], published: { 'local:1': '9' } });
  expect([activeOf('9'), activeOf('7')]).toEqual([true, false]);
});
