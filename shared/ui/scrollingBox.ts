/** What moves when somebody scrolls a region: in short windows that is the page around it. */
export function scrollingBox(region: HTMLElement): HTMLElement {
  let box: HTMLElement | null = region
  while (box && !/auto|scroll/.test(getComputedStyle(box).overflowY)) box = box.parentElement
  return box ?? region
}
