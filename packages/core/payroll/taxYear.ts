/** Where a tax year begins on another day than the first of January. */
const firstDays: Record<string, string> = {
  AU: '07-01',
  BD: '07-01',
  BW: '07-01',
  GB: '04-06',
  HK: '04-01',
  IN: '04-01',
  LK: '04-01',
  MU: '07-01',
  NA: '03-01',
  NZ: '04-01',
  PK: '07-01',
  UG: '07-01',
  ZA: '03-01',
}

/** The first day of the tax year in which somebody is paid, by the code of their country. */
export function taxYearStart(country: string, payment: string): string {
  const first = firstDays[country] ?? '01-01'
  const year = Number(payment.slice(0, 4))
  return `${payment.slice(5) < first ? year - 1 : year}-${first}`
}
