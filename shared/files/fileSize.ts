const units = ['kilobyte', 'megabyte', 'gigabyte']

/** "3.4 MB", as the reader writes numbers. */
export function fileSize(bytes: number, locale: string): string {
  const step = Math.max(1, Math.min(units.length, Math.floor(Math.log10(Math.max(bytes, 1)) / 3)))
  const size = Math.max(bytes / 1000 ** step, 0.1)
  const style = { style: 'unit', unit: units[step - 1], unitDisplay: 'short', maximumFractionDigits: 1 } as const
  return new Intl.NumberFormat(locale, style).format(size)
}
