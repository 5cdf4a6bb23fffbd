/**
 * Runs in the page before its own scripts. Sets `window.usable` once a button of that name stands there, can be seen
 * and belongs to React: from then on a tap is answered.
 */
export function watchLoad({ role, text }) {
  const look = () => {
    const button = [...document.querySelectorAll(`[role=${role}], ${role}`)].find(
      (element) =>
        (element.ariaLabel ?? element.textContent).includes(text) &&
        element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
        Object.keys(element).some((key) => key.startsWith('__react')),
    );
    if (!button) return requestAnimationFrame(look);
    const time = performance.now();
    const scripts = performance
      .getEntriesByType('resource')
      .filter(({ name, responseEnd }) => new URL(name).pathname.endsWith('.js') && responseEnd <= time)
      .map(({ name }) => new URL(name).pathname);
    window.usable = { time, scripts };
  };
  requestAnimationFrame(look);
}
