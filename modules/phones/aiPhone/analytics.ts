export const periods = ['today', '7d', 'month', 'year', 'all', 'custom'] as const
export type Period = (typeof periods)[number]
export type Bucket = 'hour' | 'day' | 'week' | 'month'

const counters = ['total', 'inbound', 'outbound', 'ai_handled', 'human_handled', 'missed', 'total_duration'] as const
type Counters = Record<(typeof counters)[number], number>
/** Figures may arrive as texts. */
type Row = { bucket: string } & Partial<Record<keyof Counters, number | string | null>>
export type ChartPoint = { key: string; label: string } & Counters

const day = (date: Date, plus = 0, hours = 0) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + plus, hours)
const endOf = (date: Date) => new Date(day(date, 1).getTime() - 1)
const read = (typed: string | null | undefined): Date | undefined => {
  const date = typed ? new Date(`${typed.slice(0, 10)}T00:00`) : undefined
  return date && !Number.isNaN(date.getTime()) ? date : undefined
}

/** From when to when the figures of a period go, and how they are put together. */
export function callAnalyticsRange(
  period: Period,
  customStart?: string | null,
  customEnd?: string | null,
  now = new Date(),
): { start: Date; end: Date; bucket: Bucket } {
  const end = endOf(now)
  if (period === 'today') return { start: day(now), end, bucket: 'hour' }
  if (period === '7d') return { start: day(now, -6), end, bucket: 'day' }
  if (period === 'month')
    return {
      start: new Date(now.getFullYear(), now.getMonth()),
      end: new Date(new Date(now.getFullYear(), now.getMonth() + 1).getTime() - 1),
      bucket: 'day',
    }
  if (period === 'year')
    return {
      start: new Date(now.getFullYear(), 0),
      end: new Date(new Date(now.getFullYear() + 1, 0).getTime() - 1),
      bucket: 'month',
    }
  if (period === 'all') return { start: new Date('2000-01-01T00:00:00Z'), end, bucket: 'month' }
  const [start, last] = [read(customStart) ?? day(now, -30), endOf(read(customEnd) ?? now)]
  const days = Math.ceil((last.getTime() - start.getTime()) / 86_400_000)
  return { start, end: last, bucket: days <= 2 ? 'hour' : days <= 62 ? 'day' : days <= 366 ? 'week' : 'month' }
}

/** The beginning of the hour, day, week (from Sunday on) or month in which a moment lies. */
const floor = (date: Date, bucket: Bucket): Date => {
  if (bucket === 'hour') return day(date, 0, date.getHours())
  if (bucket === 'day') return day(date)
  return bucket === 'week' ? day(date, -date.getDay()) : new Date(date.getFullYear(), date.getMonth())
}
const after = (date: Date, bucket: Bucket): Date => {
  if (bucket === 'hour') return new Date(date.getTime() + 3_600_000)
  if (bucket === 'month') return new Date(date.getFullYear(), date.getMonth() + 1)
  return day(date, bucket === 'week' ? 7 : 1)
}

const two = (value: number) => String(value).padStart(2, '0')
/** A day as it is written in the database. */
export const dayKey = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
const keyOf = (date: Date, bucket: Bucket) => {
  if (bucket === 'month') return dayKey(date).slice(0, 7)
  return bucket === 'hour' ? `${dayKey(date)} ${two(date.getHours())}` : dayKey(date)
}

const forms: Record<Bucket, Intl.DateTimeFormatOptions> = {
  hour: { hour: 'numeric' },
  day: { month: 'short', day: 'numeric' },
  week: { month: 'short', day: 'numeric' },
  month: { month: 'short', year: 'numeric' },
}

/** A chart has no more points than somebody can tell apart. */
const mostPoints = 240

/** A point for each hour, day, week or month, also where nobody called. */
export function fillCallBuckets(rows: Row[], start: Date, end: Date, bucket: Bucket, language = 'en-US'): ChartPoint[] {
  const byKey = new Map(
    rows.flatMap((row) => {
      const date = new Date(row.bucket)
      return Number.isNaN(date.getTime()) ? [] : [[keyOf(floor(date, bucket), bucket), row] as const]
    }),
  )
  const label = new Intl.DateTimeFormat(language, forms[bucket])
  const last = end < start ? start : end
  const points: ChartPoint[] = []
  for (let at = floor(start, bucket); at <= last; at = after(at, bucket)) {
    const key = keyOf(at, bucket)
    const row = byKey.get(key)
    const values = Object.fromEntries(counters.map((name) => [name, Number(row?.[name] ?? 0)])) as Counters
    points.push({ key, label: label.format(at), ...values })
  }
  return points.slice(-mostPoints)
}
