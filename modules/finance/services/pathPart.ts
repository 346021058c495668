/** A name in signs that every storage takes. Those of other scripts come back by `nameInPath`. */
export const pathPart = (name: string): string =>
  encodeURIComponent(Array.from(name.normalize()).slice(-80).join(''))
    .replaceAll("'", '%27')
    .replaceAll('~', '%7E')
    .replaceAll('%', '=')

export function nameInPath(part: string): string {
  try {
    return decodeURIComponent(part.replaceAll('=', '%'))
  } catch {
    return part
  }
}
