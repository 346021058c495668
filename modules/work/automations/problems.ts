import {
  guardAction,
  guardedEntity,
  scheduledTrigger,
  type CatalogueItem,
  type ContextField,
} from '~/packages/core/automations/catalogueItems'
import { needsValue } from '~/packages/core/automations/conditions'
import { assignmentPool, countsAsActionStep, type WorkflowNode } from '~/packages/core/automations/workflowNode'
import { branchesOf } from './lanes'

/** What keeps an automation from being switched on, with the step where it is mended. */
export type Problem = {
  kind:
    | 'trigger'
    | 'action'
    | 'schedule'
    | 'gone'
    | 'setting'
    | 'condition'
    | 'choice'
    | 'list'
    | 'goal'
    | 'ai'
    | 'guard'
  nodeId?: string
  /** The setting that is still empty. */
  label?: string
}

type Known = {
  find: (key: string | undefined) => CatalogueItem | undefined
  fieldsOf: (nodes: WorkflowNode[]) => ContextField[]
  hasAI: boolean
}

export const allNodes = (nodes: WorkflowNode[]): WorkflowNode[] =>
  nodes.flatMap((node) => [node, ...branchesOf(node).flatMap(({ lane }) => allNodes(lane))])

const isBlank = (value: unknown) =>
  value === undefined || value === null || (typeof value === 'string' && value.trim() === '')

function problemOf(
  { id: nodeId, type, category, config }: WorkflowNode,
  trigger: CatalogueItem | undefined,
  /** Another trigger brings other fields. */
  isField: (key: string | undefined) => boolean,
  known: Known,
) {
  const problem = (kind: Problem['kind'], label?: string): Problem => ({ kind, nodeId, label })
  const item = known.find(category)
  if (type === 'trigger') {
    if (!item) return problem('gone')
    return category === scheduledTrigger && !config.schedule?.frequency ? problem('schedule') : undefined
  }
  if (type === 'action') {
    if (!item || (item.entity_type && item.entity_type !== trigger?.entity_type)) return problem('gone')
    const missing = item.params_schema.fields?.find(({ key, type: kind, required }) =>
      required && kind === 'people' ? assignmentPool({ config }).length === 0 : required && isBlank(config[key]),
    )
    return missing && problem('setting', missing.label)
  }
  if (type === 'condition') {
    const conditions = config.conditions ?? []
    const isWhole = conditions.every(
      ({ field, operator, value }) => isField(field) && operator && (!needsValue(operator) || !isBlank(value)),
    )
    return conditions.length > 0 && isWhole ? undefined : problem('condition')
  }
  if ((type === 'ai_decision' || type === 'ai_agent') && !known.hasAI) return problem('ai')
  // Nothing would ever lead there.
  if (config.cases?.some(({ value, lanes }) => lanes.length > 0 && isBlank(value))) return problem('choice')
  if (type === 'ai_decision' || type === 'ai_agent') {
    const isWhole = type === 'ai_agent' ? countsAsActionStep({ type, config }) : !isBlank(config.question)
    return isWhole ? undefined : problem('goal')
  }
  if (type === 'switch') return isField(config.field) ? undefined : problem('choice')
  if (type === 'loop') return isField(config.list) ? undefined : problem('list')
  return undefined
}

/** What is still missing, from top to bottom. */
export function problemsOf(nodes: WorkflowNode[], known: Known): Problem[] {
  const [first, ...steps] = nodes
  if (first?.type !== 'trigger') return [{ kind: 'trigger' }]
  const trigger = known.find(first.category)
  const fields = new Set(['item', ...known.fieldsOf(nodes).map(({ key }) => key)])
  const isField = (key: string | undefined) => fields.has(key ?? '')
  const found = allNodes(nodes).flatMap((node) => problemOf(node, trigger, isField, known) ?? [])
  if (trigger?.entity_type === guardedEntity) {
    const isGuard = steps.length === 1 && steps[0]?.category === guardAction
    return isGuard ? found : [{ kind: 'guard' }, ...found]
  }
  return allNodes(steps).some(countsAsActionStep) ? found : [...found, { kind: 'action' }]
}
