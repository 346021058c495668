type Options = { preventCancel?: boolean }

/** Reads a stream piece by piece. Whoever stops early ends the stream, unless it is to live on. */
export async function* iterateStream<Piece>(
  stream: ReadableStream<Piece>,
  { preventCancel = false }: Options = {},
): AsyncGenerator<Piece, void, undefined> {
  const reader = stream.getReader()
  let isOver = false
  try {
    while (true) {
      const { done, value } = await reader.read().catch((error: unknown) => {
        isOver = true
        throw error
      })
      if (done) {
        isOver = true
        return
      }
      yield value
    }
  } finally {
    if (!isOver && !preventCancel) await reader.cancel()
    reader.releaseLock()
  }
}

/** For browsers that cannot run `for await` over an answer of the server yet. */
export function supplyStreamIteration(): void {
  const { prototype } = ReadableStream
  if (Symbol.asyncIterator in prototype) return
  function values(this: ReadableStream, options?: Options) {
    return iterateStream(this, options)
  }
  Object.assign(prototype, { values, [Symbol.asyncIterator]: values })
}
