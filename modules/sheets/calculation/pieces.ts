import { breathe } from '~/shared/drawing/svg/inSlices'

/** So many formulas take a moment; after them something else may have its turn. */
const piece = 100

/** Stops after each piece of a long list. */
export function* inPieces<Item>(items: Item[], work: (item: Item) => void): Generator<undefined> {
  // The work may make the list longer.
  for (let at = 0; at < items.length; at++) {
    work(items[at] as Item)
    if (at % piece === piece - 1) yield
  }
}

/** In milliseconds. */
const turn = 40

/** Begins at once, and lets the page draw and answer between the turns of long work. */
export function workInTurns(
  work: Generator<undefined>,
  isWanted: () => boolean,
  tellDone: (isLater: boolean) => void,
): void {
  const goOn = (isLater: boolean) => {
    const end = performance.now() + turn
    while (isWanted() && performance.now() < end) if (work.next().done) return tellDone(isLater)
    if (isWanted()) void breathe().then(() => goOn(true))
  }
  goOn(false)
}
