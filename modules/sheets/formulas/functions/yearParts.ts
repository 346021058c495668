import { fromSerial, toSerial } from '~/modules/sheets/formats/dates'
import { ofDays } from './days'
import type { Functions } from './definition'

const partsOf = (serial: number) => {
  const date = fromSerial(Math.floor(serial))
  return { year: date.getUTCFullYear(), month: date.getUTCMonth(), day: date.getUTCDate() }
}
const firstOf = (year: number) => toSerial(Date.UTC(year, 0, 1))
const isEndOfFebruary = (serial: number) => partsOf(serial).month === 1 && partsOf(Math.floor(serial) + 1).day === 1

/** As if each month had 30 days. In Europe the 31st is the 30th, elsewhere only after a start on one of both. */
function daysOf360(start: number, end: number, isEuropean: boolean): number {
  const [from, to] = [partsOf(start), partsOf(end)]
  if (isEuropean) [from.day, to.day] = [Math.min(30, from.day), Math.min(30, to.day)]
  else {
    if (isEndOfFebruary(start)) {
      if (isEndOfFebruary(end)) to.day = 30
      from.day = 30
    }
    if (to.day === 31 && from.day >= 30) to.day = 30
    if (from.day === 31) from.day = 30
  }
  return (to.year - from.year) * 360 + (to.month - from.month) * 30 + to.day - from.day
}

/** By the true length of the years between both. */
function trueYears(start: number, end: number): number {
  const [from, to] = [partsOf(start).year, partsOf(end).year]
  const first = partsOf(start)
  const nextYear = toSerial(Date.UTC(first.year + 1, first.month, first.day))
  if (end > nextYear) return (end - start) / ((firstOf(to + 1) - firstOf(from)) / (to - from + 1))
  // Within a year it counts whether a 29 February lies between them.
  const hasLeapDay = [from, to].some((year) => {
    const leapDay = toSerial(Date.UTC(year, 1, 29))
    return partsOf(leapDay).month === 1 && leapDay >= start && leapDay <= end
  })
  return (end - start) / (hasLeapDay || (from === to && firstOf(from + 1) - firstOf(from) === 366) ? 366 : 365)
}

export const yearParts: Functions = {
  DAYS360: ofDays('', (start, end = 0, method = 0) => daysOf360(start, end, method !== 0)),
  YEARFRAC: ofDays('', (one, other = 0, basis = 0) => {
    const [start, end] = [Math.floor(Math.min(one, other)), Math.floor(Math.max(one, other))]
    const ways = [
      () => daysOf360(start, end, false) / 360,
      () => trueYears(start, end),
      () => (end - start) / 360,
      () => (end - start) / 365,
      () => daysOf360(start, end, true) / 360,
    ]
    return ways[Math.trunc(basis)]?.() ?? NaN
  }),
}
