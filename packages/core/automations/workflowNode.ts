import type { JsonObject } from '~/packages/db/jsonObject'

export type NodeType = 'trigger' | 'action' | 'parallel' | 'condition' | 'switch' | 'ai_decision' | 'loop' | 'ai_agent'

/** A step of an automation; `category` says which trigger or action it is. */
export type WorkflowNode = { id: string; type: NodeType; category: string; config: NodeConfig }

/** The steps of one branch, from top to bottom. */
export type Lane = WorkflowNode[]

export type Condition = { field: string; operator: string; value?: string }

/** A branch of a step that chooses: by the value of a field, or by what AI is told about it. */
export type Case = { id: string; value: string; lanes: Lane[] }

/** Whom a step means. */
export type AssigneeRule = {
  type: string
  role?: string
  custom_role_id?: string
  group_id?: string
  user_ids?: string[]
}

export type Schedule = { frequency?: string; time?: string; days_of_week?: string[]; day_of_month?: number }

/** What is set for a step. Further members are the settings of its action. */
export type NodeConfig = {
  [setting: string]: unknown
  params?: JsonObject
  schedule?: Schedule
  conditions?: Condition[]
  match?: 'all' | 'any'
  branch_mode?: boolean
  true_lanes?: Lane[]
  false_lanes?: Lane[]
  field?: string
  question?: string
  cases?: Case[]
  default_lanes?: Lane[]
  lanes?: Lane[]
  list?: string
  loop_lanes?: Lane[]
  goal?: string
  allowed_actions?: string[]
}

/** As an automation stores its steps; those within branches stay nodes. */
export type AutomationStep = { id: string; step_type: string; action_type: string; config: NodeConfig }

export const stepsOf = (nodes: WorkflowNode[]): AutomationStep[] =>
  nodes.map(({ id, type, category, config }) => ({ id, step_type: type, action_type: category, config }))

const nodeTypes: readonly string[] = [
  'trigger',
  'action',
  'parallel',
  'condition',
  'switch',
  'ai_decision',
  'loop',
  'ai_agent',
] satisfies NodeType[]
const isNodeType = (type: string): type is NodeType => nodeTypes.includes(type)

export const nodesOf = (steps: AutomationStep[]): WorkflowNode[] =>
  steps.flatMap(({ id, step_type: type, action_type, config }) =>
    isNodeType(type) ? [{ id, type, category: action_type, config: config ?? {} }] : [],
  )

const hasLane = (lanes: Lane[] | undefined) => (lanes?.length ?? 0) > 0

/** Whether a step does something, so that the automation is more than its trigger. */
export function countsAsActionStep({ type, config }: Pick<WorkflowNode, 'type' | 'config'>): boolean {
  switch (type) {
    case 'action':
    case 'parallel':
      return true
    case 'condition':
      return config.branch_mode === true && (hasLane(config.true_lanes) || hasLane(config.false_lanes))
    case 'switch':
    case 'ai_decision':
      return (config.cases ?? []).some(({ lanes }) => hasLane(lanes)) || hasLane(config.default_lanes)
    case 'loop':
      return hasLane(config.loop_lanes)
    case 'ai_agent':
      return Boolean(config.goal?.trim()) && (config.allowed_actions ?? []).some(Boolean)
    default:
      return false
  }
}

const isRuleList = (value: unknown): value is AssigneeRule[] => Array.isArray(value)

/** Whom an action is for, in either form in which that is stored. */
export function assignmentPool({ config }: Pick<WorkflowNode, 'config'>): AssigneeRule[] {
  const params: Record<string, unknown> = config.params ?? {}
  if (isRuleList(params.assign_to)) return params.assign_to
  if (isRuleList(config.assign_to)) return config.assign_to
  const given = (member: string) => params[member] ?? config[member]
  const type = given('assign_to_type')
  if (typeof type !== 'string' || !type) return []
  const text = (member: string) => {
    const value = given(member)
    return typeof value === 'string' ? value : undefined
  }
  const people = given('assign_to_user_ids')
  return [
    {
      type,
      role: text('assign_to_role'),
      custom_role_id: text('assign_to_custom_role_id'),
      user_ids: Array.isArray(people) ? people.map(String) : undefined,
    },
  ]
}
