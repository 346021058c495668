import { comma } from '~/packages/core/languages/comma'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Database, Json } from '~/packages/db/database.types'

type Functions = Database['public']['Functions']
export type Insights = Functions['brand_insights']['Returns'][number]
type WithGaps<Row, Names extends keyof Row> = Omit<Row, Names> & { [Name in Names]: Row[Name] | null }
/** Without a name it is there, and not open to the reader; without a type it is gone. */
export type TemplateUse = WithGaps<
  Functions['brand_insight_templates']['Returns'][number],
  'template_name' | 'thumbnail_url' | 'project_type' | 'person'
>
export type PersonUse = WithGaps<
  Functions['brand_insight_people']['Returns'][number],
  'display_name' | 'department' | 'groups'
>
/** What is gone has no place. */
export type FileUse = WithGaps<
  Functions['brand_insight_files']['Returns'][number],
  'asset_name' | 'place' | 'asset_class' | 'thumbnail_url' | 'data'
>

/** Where somebody belongs. A department is often a group as well. */
export const belongingOf = ({ department, groups }: Pick<PersonUse, 'department' | 'groups'>): string =>
  [...new Set([department, ...(groups ?? [])])].filter(Boolean).join(comma())

export const timeframes = ['7d', '30d', '90d'] as const
export type Timeframe = (typeof timeframes)[number]
export const daysOf: Record<Timeframe, number> = { '7d': 7, '30d': 30, '90d': 90 }

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

const metric = (metrics: Json, name: string) => Number(jsonObject(metrics)[name] ?? 0)

export type Figures = { saved: number; used: number; begun: number; people: number }

/** A project that began from a template has used it. */
const figuresIn = (metrics: Json, savedByDay: number[]): Figures => ({
  saved: Math.round(sum(savedByDay)),
  used: metric(metrics, 'templates_used') + metric(metrics, 'projects_created_from_templates'),
  begun: metric(metrics, 'projects_created'),
  people: metric(metrics, 'active_users'),
})

/** The four figures of a time, and of as many days before it. */
export const figuresOf = (insights: Insights): { now: Figures; before: Figures } => ({
  now: figuresIn(insights.metrics, insights.saved_by_day),
  before: figuresIn(insights.metrics_before, insights.saved_by_day_before),
})

/** In percent; nothing where there was nothing before, as no share of that says anything. */
export function changeOf(current: number, previous: number): number | undefined {
  if (previous === 0) return current === 0 ? 0 : undefined
  return ((current - previous) / Math.abs(previous)) * 100
}

/** What was saved up to each day. */
export function addedUp(days: number[]): number[] {
  let total = 0
  return days.map((value) => (total += value))
}

/** A few round amounts from the lowest value to the highest, with nothing among them. */
export function roundSteps(lowest: number, highest: number): number[] {
  const span = Math.max(highest, 0) - Math.min(lowest, 0)
  if (span === 0) return [0]
  const rough = span / 3.5
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = ([1, 2, 5, 10].find((factor) => factor * power >= rough) ?? 10) * power
  const first = Math.ceil(Math.min(lowest, 0) / step)
  const last = Math.floor(Math.max(highest, 0) / step)
  return Array.from({ length: last - first + 1 }, (_, index) => (first + index) * step)
}
