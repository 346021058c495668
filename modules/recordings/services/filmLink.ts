/** A page on which a recording is watched: by its id within the team, or by the secret of its link. */
export type FilmLink = { path: string; id?: string; secret?: string }

export function filmLinkIn(path: string): FilmLink | undefined {
  const [, id] = /^\/create\/social\/r\/([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})(?:[?#]|$)/.exec(path) ?? []
  const [, secret] = /^\/(?:p|social)\/r\/([\w-]+)(?:[?#]|$)/.exec(path) ?? []
  return id || secret ? { path, id, secret } : undefined
}
