let count = 0
const listeners = new Set<() => void>()

function change(by: number): void {
  count += by
  for (const tell of listeners) tell()
}

/** Long work that somebody has asked for, such as an export or an answer of AI, for whoever shows that it goes on. */
export const workUnderWay = {
  get: () => count > 0,
  subscribe(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

/** Counts as such work until it ends, however it does. */
export async function whileUnderWay<Made>(work: () => Promise<Made>): Promise<Made> {
  change(1)
  try {
    return await work()
  } finally {
    change(-1)
  }
}

/** The same for what comes in pieces. */
export async function* piecesUnderWay<Piece>(pieces: AsyncIterable<Piece>): AsyncGenerator<Piece> {
  change(1)
  try {
    yield* pieces
  } finally {
    change(-1)
  }
}
