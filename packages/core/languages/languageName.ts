import { tagOf } from './formats'

/** A language by its own name, in the letters of its texts. */
export function languageName(code: string): string {
  const name =
    new Intl.DisplayNames(code === 'nn' ? ['nn', 'nb'] : [tagOf(code)], { type: 'language' }).of(code) ?? code
  return name.charAt(0).toLocaleUpperCase(code) + name.slice(1)
}
