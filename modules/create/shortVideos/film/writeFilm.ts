import type { FilmChanges, WrittenFilm } from './filmWriter'

/** Writes a film anew, with its length and a table of places. What that takes comes once somebody needs it. */
export async function writeFilm(film: Blob, changes: FilmChanges = {}): Promise<WrittenFilm> {
  const { rewriteFilm } = await import('./filmWriter')
  return rewriteFilm(film, changes)
}
