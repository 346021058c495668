/** Gives on what comes, and reads its source to the end whether or not anybody still listens. */
export function keepGoing<Piece>(source: AsyncIterable<Piece>): AsyncGenerator<Piece> {
  const waiting: Piece[] = []
  let end: { problem?: unknown } | undefined
  let wake = () => {}
  const read = async () => {
    try {
      for await (const piece of source) {
        waiting.push(piece)
        wake()
      }
      end = {}
    } catch (problem) {
      end = { problem }
    }
    wake()
  }
  void read()
  return (async function* () {
    for (;;) {
      while (waiting.length > 0) yield waiting.shift()!
      if (end) {
        if ('problem' in end) throw end.problem
        return
      }
      await new Promise<void>((resolve) => (wake = resolve))
    }
  })()
}
