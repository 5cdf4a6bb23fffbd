import { addPageStyle } from '../widgets/look/addPageStyle';

/*
 * A row that scrolls sideways costs the browser more than all else in its card. While a list goes by, nobody moves such a
 * row: only where the list has come to rest are they scrollers.
 */
addPageStyle(`
[data-passing] [data-across]{overflow:clip!important;transform:none!important}
/* What can't reach out of its card is painted once. */
[data-passing]{overflow:clip}
/* Of a card that has given way only the height is left. As a layer of its own, the browser would ask it at every touch. */
[data-passing]:empty{position:static;z-index:auto;overflow:visible}
`);

/** For the `dataSet` of a card's place, and of a scroller that goes sideways. */
export const passing = { passing: '' };
export const across = { across: '' };

/** Whoever has moved a row finds it as they left it. */
const isMoved = (place: HTMLElement) =>
  Array.from(place.querySelectorAll('[data-across]')).some(({ scrollLeft }) => scrollLeft !== 0);

/** For a list that has come to rest. */
export function letRowsScroll({ top, bottom }: DOMRect, places: readonly HTMLElement[]): void {
  const isPassing = places.map((place) => {
    const card = place.getBoundingClientRect();
    return (card.bottom < top || card.top > bottom) && !isMoved(place);
  });
  places.forEach((place, index) => place.toggleAttribute('data-passing', isPassing[index]));
}

/** For one that a finger or a key has reached before the list rests. */
export function letRowScroll({ target }: Event): void {
  (target as Element).closest('[data-passing]')?.removeAttribute('data-passing');
}
