/** Without those that are words or names in capitals: TRY, PHP. Nor do signs count that mean something else: cables have 10 Ft. */
const codes =
  'EUR USD GBP CHF NOK SEK DKK ISK PLN CZK HUF RON RSD RUB AUD CAD NZD SGD HKD JPY CNY KRW TWD THB VND IDR MYR INR ZAR AED SAR BRL MXN'
const marks = new RegExp(
  `(?<![A-Za-z])(?:${codes.replaceAll(' ', '|')}|kr|Kč|R\\$)(?![A-Za-z])|zł|[€£$₺₽¥₩₫₹₪฿]|(?<=\\d ?)(?:[円元원]|TL(?![A-Za-z]))`,
  'g',
)
/** Signs that one country alone has. */
const signs: Record<string, string | undefined> = {
  '€': 'EUR',
  '£': 'GBP',
  zł: 'PLN',
  Kč: 'CZK',
  R$: 'BRL',
  '₺': 'TRY',
  TL: 'TRY',
  '₽': 'RUB',
  '₩': 'KRW',
  원: 'KRW',
  '₫': 'VND',
  '₹': 'INR',
  '₪': 'ILS',
  '฿': 'THB',
  円: 'JPY',
  元: 'CNY',
}
const dollars = new Set('USD AUD CAD NZD SGD HKD MXN'.split(' '))
const crowns = new Set('NOK SEK DKK ISK'.split(' '))

/** What a sign means. Several countries have dollars or crowns: those of `usual`, if it is one of them. */
function currencyOf(mark: string, usual = ''): string {
  if (mark === '¥') return usual === 'CNY' ? usual : 'JPY'
  if (mark === '$') return dollars.has(usual) ? usual : 'USD'
  if (mark === 'kr') return crowns.has(usual) ? usual : 'NOK'
  return signs[mark] ?? mark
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
