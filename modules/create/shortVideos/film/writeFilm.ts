import type { FilmChanges, WrittenFilm } from './filmWriter'

/** Whether several players show it without its sound. */
export const hasUnusualSound = (film: Blob): Promise<boolean> =>
  import('./filmWriter').then(
    (writer) => writer.hasUnusualSound(film),
    () => false,
  )

/** Writes a film anew, with its length and a table of places. What that takes comes once somebody needs it. */
export async function writeFilm(film: Blob, changes: FilmChanges = {}): Promise<WrittenFilm> {
  const { rewriteFilm } = await import('./filmWriter')
  return rewriteFilm(film, changes)
}
