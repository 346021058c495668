import * as v from 'valibot'
import { conditionOperatorsFor } from '~/packages/core/automations/conditions'
import { scheduledTrigger } from '~/packages/core/automations/catalogueItems'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import type { KnownItem } from './catalogueItems'

export type DraftNode = Omit<WorkflowNode, 'id'>

const text = v.pipe(v.string(), v.maxLength(2000))
const condition = v.object({ field: text, operator: text, value: v.optional(text) })
const schedule = v.object({
  frequency: v.picklist(['every_15_min', 'every_30_min', 'hourly', 'daily', 'weekly', 'monthly']),
  time: v.optional(v.pipe(v.string(), v.regex(/^\d\d:\d\d$/))),
  days_of_week: v.optional(v.array(v.picklist(['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']))),
  day_of_month: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(31))),
})

/** What a provider may answer; `knownNodes` takes of it what there is. */
export const draft = v.object({
  nodes: v.pipe(
    v.array(
      v.object({
        type: v.string(),
        category: v.optional(v.string(), ''),
        config: v.optional(v.record(v.string(), v.unknown()), {}),
      }),
    ),
    v.maxLength(20),
  ),
})

/** The steps of a draft that the catalogue has, with settings that these know. Without a known trigger nothing is left. */
export function knownNodes({ nodes }: v.InferOutput<typeof draft>, items: KnownItem[]): DraftNode[] {
  const find = (type: string, key: string) => items.find((item) => item.item_type === type && item.item_key === key)
  const [first] = nodes
  const trigger = first?.type === 'trigger' ? find('trigger', first.category) : undefined
  if (!first || !trigger) return []
  const planned = v.safeParse(schedule, first.config.schedule)
  const fields = trigger.context_schema?.entity.fields ?? []
  const others = nodes.slice(1).flatMap(({ type, category, config }): DraftNode[] => {
    if (type === 'condition') {
      const { success, output } = v.safeParse(v.array(condition), config.conditions)
      const conditions = (success ? output : []).filter((one) => {
        const field = fields.find(({ key }) => key === one.field)
        return field && conditionOperatorsFor(field.type).some(({ value }) => value === one.operator)
      })
      return conditions.length > 0 ? [{ type, category: 'condition', config: { conditions } }] : []
    }
    const action = type === 'action' ? find('action', category) : undefined
    if (!action || (action.entity_type && action.entity_type !== trigger.entity_type)) return []
    // Whom it is for and where it lands is chosen by a person.
    const known = (action.params_schema.fields ?? []).filter(
      ({ type: kind }) => kind !== 'people' && kind !== 'project',
    )
    const settings = known.flatMap(({ key }) => {
      const value = config[key]
      return typeof value === 'string' || typeof value === 'number' ? [[key, value] as const] : []
    })
    return [{ type: 'action', category, config: Object.fromEntries(settings) }]
  })
  if (!others.some(({ type }) => type === 'action')) return []
  const config = first.category === scheduledTrigger && planned.success ? { schedule: planned.output } : {}
  return [{ type: 'trigger', category: first.category, config }, ...others]
}
