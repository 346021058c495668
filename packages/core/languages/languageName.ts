/** A language by its own name. */
export function languageName(code: string): string {
  const name = new Intl.DisplayNames(code === 'nn' ? ['nn', 'nb'] : [code], { type: 'language' }).of(code) ?? code
  return name.charAt(0).toLocaleUpperCase(code) + name.slice(1)
}
