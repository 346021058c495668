/** So many formulas take a moment; after them something else may have its turn. */
const piece = 500

/** Stops after each piece of a long list. */
export function* inPieces<Item>(items: Item[], work: (item: Item) => void): Generator<undefined> {
  // The work may make the list longer.
  for (let at = 0; at < items.length; at++) {
    work(items[at] as Item)
    if (at % piece === piece - 1) yield
  }
}

export function finish(work: Generator<undefined>): void {
  while (!work.next().done);
}

/** Of these the page notices nothing. */
const piecesAtOnce = 40
/** In milliseconds. */
const turn = 40

/** Begins at once, and lets the page draw and answer between the turns of long work. */
export function workInTurns(work: Generator<undefined>, isWanted: () => boolean, tellDone: () => void): void {
  let pieces = 0
  const goOn = () => {
    const end = performance.now() + turn
    while (isWanted() && (pieces++ < piecesAtOnce || performance.now() < end)) if (work.next().done) return tellDone()
    if (isWanted()) setTimeout(goOn)
  }
  goOn()
}
