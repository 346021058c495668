/** A path with what is given. Numbers count when they are 0, texts not when they are empty. */
export function withQuery(path: string, values: Record<string, string | number | undefined>): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(values)) {
    if (value !== undefined && value !== '') query.set(name, String(value))
  }
  return query.size > 0 ? `${path}?${query}` : path
}

/** A bare name such as "wav" is one of a sound. */
export const soundType = (format: string | undefined): string =>
  format ? (/^(audio|video)\//.test(format) ? format : `audio/${format}`) : 'audio/mpeg'
