/** What an error says, wherever it stands. */
type Told = { title?: string; text?: string }
export type Mending = { label: string; onClick: () => void }

let find: ((told: Told) => Mending | undefined) | undefined

/** Gives errors that come without one the way to mend them, until the function that this gives back is called. */
export function mendErrors(next: NonNullable<typeof find>): () => void {
  find = next
  return () => {
    if (find === next) find = undefined
  }
}

export const mendingOf = (told: Told): Mending | undefined => find?.(told)
