/** For the part of a page that scrolls: without the focus it would not follow the keys of whoever has just come. */
export function scrollByKeys(part: HTMLElement | null): void {
  if (document.activeElement === document.body) part?.focus({ preventScroll: true })
}
