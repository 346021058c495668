/** "18%", "18 %" or "%18", as a language writes it. */
export const writePercent = (percent: number, locale: string): string =>
  (percent / 100).toLocaleString(locale, { style: 'percent', maximumFractionDigits: 3 })
