const codes =
  'ar bg ca cs da de el en es et fi fr he hi hr hu id is it ja ko lt lv nl no pl pt ro ru sk sl sr sv th tr uk vi zh'.split(
    ' ',
  )

/** Others that customers read, some as they are spoken in a country. */
const ofCustomers = 'bn es-MX fr-CA ms pt-BR'.split(' ')

/** Languages in which people write to somebody, in the order of their names in the reader's own. */
export function languageOptions(language: string, more: string[] = []): { value: string; label: string }[] {
  const names = new Intl.DisplayNames([language], { type: 'language' })
  const options = [...codes, ...more].map((value) => {
    const name = names.of(value) ?? value
    return { value, label: name.charAt(0).toLocaleUpperCase(language) + name.slice(1) }
  })
  return options.toSorted((a, b) => a.label.localeCompare(b.label, language))
}

/** The languages in which a customer may want to be written to. */
export const customerLanguages = (language: string) => languageOptions(language, ofCustomers)
