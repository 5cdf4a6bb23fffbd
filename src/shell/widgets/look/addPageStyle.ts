/** For what a component's own style can't say: fonts, and rules for states that only the browser knows. */
export function addPageStyle(css: string): void {
  const style = document.createElement('style');
  style.textContent = css;
  document.head.append(style);
}
