/** What a scroller shows soon is drawn before it comes into sight, and stays for whoever looks back. In its heights. */
const USUALLY = { near: 2, far: 8 };

/** Null once the element is near, its height once it is far away. */
type OnNearness = (farHeight: number | null) => void;

/** Gives what watches one element of the scroller, and gives a function that ends it. */
export function watchNearness(root: HTMLElement, distances = USUALLY) {
  const listeners = new Map<Element, OnNearness>();
  const observe = (heights: number, onEntry: (entry: IntersectionObserverEntry) => void) =>
    new IntersectionObserver(
      // While the screen is covered nothing has a height, and nothing changes.
      (entries) => root.clientHeight > 0 && entries.forEach(onEntry),
      { root, rootMargin: `${heights * 100}% 0px` },
    );
  const near = observe(distances.near, ({ isIntersecting, target }) => {
    if (isIntersecting) listeners.get(target)?.(null);
  });
  const far = observe(distances.far, ({ boundingClientRect, isIntersecting, target }) => {
    if (!isIntersecting) listeners.get(target)?.(boundingClientRect.height);
  });
  return (element: Element, onNearness: OnNearness) => {
    listeners.set(element, onNearness);
    near.observe(element);
    far.observe(element);
    return () => {
      listeners.delete(element);
      near.unobserve(element);
      far.unobserve(element);
    };
  };
}
