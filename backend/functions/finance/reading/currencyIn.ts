const codes = 'EUR USD GBP CHF NOK SEK DKK ISK PLN CZK HUF RON AUD CAD NZD SGD HKD JPY CNY INR ZAR AED BRL MXN'
const marks = new RegExp(`(?<![A-Za-z])(?:${codes.replaceAll(' ', '|')}|kr)(?![A-Za-z])|[€£$]`, 'g')
const dollars = new Set('USD AUD CAD NZD SGD HKD MXN'.split(' '))
const crowns = new Set('NOK SEK DKK ISK'.split(' '))

/** What a sign means. Several countries have dollars or crowns: those of `usual`, if it is one of them. */
function currencyOf(mark: string, usual = ''): string {
  if (mark === '€') return 'EUR'
  if (mark === '£') return 'GBP'
  if (mark === '$') return dollars.has(usual) ? usual : 'USD'
  if (mark === 'kr') return crowns.has(usual) ? usual : 'NOK'
  return mark
}

/** The currency that a text names most often; of several the first. Beside a code, signs are only another way to write it. */
export function currencyIn(text: string, usual?: string): string | undefined {
  const found = text.match(marks) ?? []
  const named = found.filter((mark) => mark.length === 3)
  const counts = new Map<string, number>()
  for (const mark of named.length > 0 ? named : found) {
    const currency = currencyOf(mark, usual)
    counts.set(currency, (counts.get(currency) ?? 0) + 1)
  }
  return [...counts].toSorted(([, one], [, other]) => other - one)[0]?.[0]
}
