import { writeExactly } from '~/shared/ui/money'

/** The server begins what it tells of papers with their sum, as "9800 JPY, Scratched", for readers in all languages. */
export const withWrittenSum = (description: string, language: string): string =>
  description.replace(/^(\d+(?:\.\d+)?) ([A-Z]{3})(?=,|$)/, (_, sum: string, currency: string) =>
    writeExactly(Number(sum), currency, language),
  )
