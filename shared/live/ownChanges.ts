type Row = { id: string; updated_at: string }

/** When the rows that this page wrote were last changed by it. */
const written = new Map<string, string>()
let underWay = 0

/** Keeps lists from being read anew in the middle of a change, which would undo on screen what is not stored yet. */
export async function whileWriting<Answer>(change: PromiseLike<Answer>): Promise<Answer> {
  underWay++
  try {
    return await change
  } finally {
    underWay--
  }
}

/** Wraps a change that this page makes and already shows, so that its echo refreshes nothing. */
export function ownChange<Changed extends Row | Row[]>(change: PromiseLike<Changed>): Promise<Changed> {
  return whileWriting(
    change.then((changed) => {
      for (const { id, updated_at } of [changed].flat()) written.set(id, updated_at)
      return changed
    }),
  )
}

/** While an answer is on its way nobody can say whose change an echo tells of. */
export const isWriting = () => underWay > 0

export function isOwnChange(row: { id?: unknown; updated_at?: unknown }): boolean {
  const last = typeof row.id === 'string' ? written.get(row.id) : undefined
  return last !== undefined && typeof row.updated_at === 'string' && Date.parse(row.updated_at) === Date.parse(last)
}
