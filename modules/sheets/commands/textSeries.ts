const months = Array.from({ length: 12 }, (_, month) => new Date(2026, month, 1))
const week = Array.from({ length: 7 }, (_, day) => new Date(2026, 5, day + 1))

/** The days of the week and the months, each in full and short: "jan." has its dot only beside a day. */
function namesIn(locale: string): string[][] {
  const write = (dates: Date[], look: Intl.DateTimeFormatOptions) =>
    dates.map((date) => date.toLocaleDateString(locale, look))
  const besideDay = new Intl.DateTimeFormat(locale, { month: 'short', day: 'numeric' })
  return [
    write(week, { weekday: 'long' }),
    write(months, { month: 'long' }),
    write(week, { weekday: 'short' }),
    months.map((date) => besideDay.formatToParts(date).find(({ type }) => type === 'month')?.value ?? ''),
    write(months, { month: 'short' }),
  ]
}

const plain = (name: string) => name.replace(/\.$/, '').toLowerCase()

/** As the first one is written: "MON", "mon" or "Mon", with or without a dot. */
function writtenAs(model: string, name: string, locale: string): string {
  const text = model.endsWith('.') ? name : name.replace(/\.$/, '')
  if (model === model.toLocaleLowerCase(locale)) return text.toLocaleLowerCase(locale)
  if (model === model.toLocaleUpperCase(locale)) return text.toLocaleUpperCase(locale)
  return text.charAt(0).toLocaleUpperCase(locale) + text.slice(1)
}

type TextSeries = (at: number) => string | undefined

/** By the step between the first two, if all keep to it. Names begin again after the last one. */
function stepIn(places: number[], length = Infinity): ((at: number) => number) | undefined {
  const [first = 0, second] = places
  const step = second === undefined ? 1 : second - first
  const after = (at: number) => {
    const place = first + step * at
    return length === Infinity ? place : ((place % length) + length) % length
  }
  return step !== 0 && places.every((place, at) => place === after(at)) ? after : undefined
}

function nameSeries(texts: string[], locale: string): TextSeries | undefined {
  for (const names of [...namesIn(locale), ...namesIn('en')]) {
    const places = texts.map((text) =>
      /\p{L}/u.test(text) ? names.findIndex((name) => plain(name) === plain(text)) : -1,
    )
    const after = places.includes(-1) ? undefined : stepIn(places, names.length)
    if (after) return (at) => writtenAs(texts[0] ?? '', names[after(at)] ?? '', locale)
  }
  return undefined
}

/** "Q4", "Q4 2026" or "2026-Q4", by the letter that English, French or Norwegian has for it. */
const quarter = /^(\d{4})?(\W?)([QTK])([1-4])(?:(\W)(\d{4}))?$/i

function quarterSeries(texts: string[]): TextSeries | undefined {
  const found = texts.map((text) => quarter.exec(text))
  const [, before, sign = '', letter = '', , gap = '', behind] = found[0] ?? []
  const hasYear = Boolean(before ?? behind)
  const places = found.map((one) => (one ? Number(one[1] ?? one[6] ?? 0) * 4 + Number(one[4]) - 1 : -1))
  const after = places.includes(-1) ? undefined : stepIn(places, hasYear ? undefined : 4)
  return (
    after &&
    ((at) => {
      const [year, number] = [Math.floor(after(at) / 4), (after(at) % 4) + 1]
      return `${before ? year : ''}${sign}${letter}${number}${gap}${behind ? year : ''}`
    })
  )
}

function numberedSeries(texts: string[]): TextSeries | undefined {
  const parts = texts.map((text) => /^(.*\p{L}.*?)(\d{1,15})$/su.exec(text))
  const [, head = '', digits = ''] = parts[0] ?? []
  const after = parts.every((part) => part?.[1] === head) ? stepIn(parts.map((part) => Number(part?.[2]))) : undefined
  const width = digits.startsWith('0') ? digits.length : 0
  return after && ((at) => (after(at) < 0 ? undefined : head + String(after(at)).padStart(width, '0')))
}

/** How texts go on that belong to a row: "Monday", "Jan", "Q1" or "Item 1". Undefined for all others. */
export const textSeries = (texts: string[], locale: string): TextSeries | undefined =>
  nameSeries(texts, locale) ?? quarterSeries(texts) ?? numberedSeries(texts)
