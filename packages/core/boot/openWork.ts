type Saver = () => Promise<void>

const savers = new Set<Saver>()

/** An open editor registers how to save itself; gives back how to take that away again. */
export function registerSaver(save: Saver): () => void {
  savers.add(save)
  return () => void savers.delete(save)
}

export const hasOpenWork = (): boolean => savers.size > 0

/** Saves every open editor. Throws when one fails: the page must then stay as it is. */
export async function saveOpenWork(): Promise<void> {
  await Promise.all([...savers].map((save) => save()))
}
