type Unit = 'day' | 'hour' | 'minute' | 'second'

/** In Turkish the narrow "3s" for three hours reads as seconds. */
const formatOf = (unit: Unit, language: string) => {
  const unitDisplay = language.startsWith('tr') ? 'short' : 'narrow'
  return new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay, maximumFractionDigits: 2 })
}

/** "8h", "8 u", "8ώ": a length of time in as few letters as a language needs. */
export const writeUnit = (value: number, unit: Unit, language: string): string => formatOf(unit, language).format(value)

/** The letters alone, for a field that holds the number. */
export const unitLetters = (unit: Unit, language: string): string =>
  formatOf(unit, language)
    .formatToParts(8)
    .find(({ type }) => type === 'unit')?.value ?? ''
