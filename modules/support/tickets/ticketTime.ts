const units = [
  { unit: 'day', milliseconds: 86_400_000 },
  { unit: 'hour', milliseconds: 3_600_000 },
  { unit: 'minute', milliseconds: 60_000 },
] as const

/** A span of time in its largest unit, or in the two largest: "11 days", "22 hr 10 min". */
export function writeSpan(milliseconds: number, language: string, parts: 1 | 2 = 1): string {
  const first = Math.max(
    0,
    units.findIndex((one) => milliseconds >= one.milliseconds),
  )
  let rest = Math.max(milliseconds, 60_000)
  const shown = (milliseconds < 60_000 ? units.slice(2) : units.slice(first, first + parts)).flatMap(
    ({ unit, milliseconds: length }, index) => {
      const count = Math.floor(rest / length)
      rest -= count * length
      const unitDisplay = parts === 1 ? 'long' : 'short'
      return index > 0 && count === 0
        ? []
        : [new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay }).format(count)]
    },
  )
  return shown.join(' ')
}
