/** The language by which other programs check the spelling: they want to know its country, too. */
export function spellingOf(language: string): string {
  const { language: tongue, region } = new Intl.Locale(language).maximize()
  return `${tongue === 'no' ? 'nb' : tongue}-${region}`
}
