import type { Case, Lane, NodeConfig, WorkflowNode } from '~/packages/core/automations/workflowNode'

/** A place for steps: the automation itself, or one branch of a step. */
export const mainLane = 'main'

export type Branch = {
  /** Names the branch among all lanes. */
  id: string
  kind: 'true' | 'false' | 'case' | 'else' | 'side' | 'each'
  /** The case that leads here. */
  value?: string
  lane: Lane
}

const branch = (node: WorkflowNode, slot: string, kind: Branch['kind'], lanes?: Lane[], value?: string): Branch => ({
  id: `${node.id}/${slot}`,
  kind,
  value,
  lane: lanes?.[0] ?? [],
})

/** The branches of a step as they stand side by side, also those without a step yet. */
export function branchesOf(node: WorkflowNode): Branch[] {
  const { type, config } = node
  const { cases = [], lanes = [] } = config
  switch (type) {
    case 'condition':
      return config.branch_mode
        ? [branch(node, 'true', 'true', config.true_lanes), branch(node, 'false', 'false', config.false_lanes)]
        : []
    case 'switch':
    case 'ai_decision':
      return [
        ...cases.map((one) => branch(node, one.id, 'case', one.lanes, one.value)),
        branch(node, 'else', 'else', config.default_lanes),
      ]
    case 'parallel':
      return lanes.map((lane, index) => branch(node, String(index), 'side', [lane]))
    case 'loop':
      return [branch(node, 'each', 'each', config.loop_lanes)]
    default:
      return []
  }
}

/** A branch without steps is none. */
const lanesWith = (lane: Lane): Lane[] => (lane.length > 0 ? [lane] : [])

function withBranch({ type, config }: WorkflowNode, slot: string, lane: Lane): NodeConfig {
  if (type === 'condition') return { ...config, [slot === 'true' ? 'true_lanes' : 'false_lanes']: lanesWith(lane) }
  if (type === 'loop') return { ...config, loop_lanes: lanesWith(lane) }
  if (type === 'parallel') return { ...config, lanes: config.lanes?.with(Number(slot), lane) }
  if (slot === 'else') return { ...config, default_lanes: lanesWith(lane) }
  const cases = config.cases?.map((one): Case => (one.id === slot ? { ...one, lanes: lanesWith(lane) } : one))
  return { ...config, cases }
}

/** Changes the steps of one lane, wherever it stands. */
export function changeLane(nodes: Lane, laneId: string, change: (lane: Lane) => Lane): Lane {
  if (laneId === mainLane) return change(nodes)
  return nodes.map((node) =>
    branchesOf(node).reduce((before, { id, lane }) => {
      const isAbove = laneId === id || lane.length > 0
      if (!isAbove) return before
      const next = laneId === id ? change(lane) : changeLane(lane, laneId, change)
      const isSame = next.length === lane.length && next.every((one, index) => one === lane[index])
      return isSame ? before : { ...before, config: withBranch(before, id.slice(node.id.length + 1), next) }
    }, node),
  )
}

export const insertNode = (nodes: Lane, laneId: string, place: number, node: WorkflowNode): Lane =>
  changeLane(nodes, laneId, (lane) => lane.toSpliced(place, 0, node))

/** Where a step stands. */
export function placeOf(nodes: Lane, nodeId: string, laneId = mainLane): { laneId: string; place: number } | undefined {
  const place = nodes.findIndex(({ id }) => id === nodeId)
  if (place !== -1) return { laneId, place }
  for (const { id, lane } of nodes.flatMap(branchesOf)) {
    const found = placeOf(lane, nodeId, id)
    if (found) return found
  }
  return undefined
}

export function removeNode(nodes: Lane, nodeId: string): Lane {
  const found = placeOf(nodes, nodeId)
  return found ? changeLane(nodes, found.laneId, (lane) => lane.toSpliced(found.place, 1)) : nodes
}

export function findNode(nodes: Lane, nodeId: string | undefined): WorkflowNode | undefined {
  return nodes
    .flatMap((node) => [
      node,
      findNode(
        branchesOf(node).flatMap(({ lane }) => lane),
        nodeId,
      ),
    ])
    .find((node) => node?.id === nodeId)
}

export function changeNode(nodes: Lane, nodeId: string, change: (node: WorkflowNode) => WorkflowNode): Lane {
  const found = placeOf(nodes, nodeId)
  if (!found) return nodes
  return changeLane(nodes, found.laneId, (lane) => lane.with(found.place, change(lane[found.place]!)))
}

/** Puts a step before the one that stands at a place now. It never goes into a branch of its own, nor before the trigger. */
export function moveNode(nodes: Lane, nodeId: string, laneId: string, place: number): Lane {
  const from = placeOf(nodes, nodeId)
  const node = findNode(nodes, nodeId)
  const isWithin = node && placeOfLane([node], laneId)
  if (!from || !node || isWithin || node.type === 'trigger' || (laneId === mainLane && place === 0)) return nodes
  const isLater = from.laneId === laneId && from.place < place
  return insertNode(removeNode(nodes, nodeId), laneId, isLater ? place - 1 : place, node)
}

const placeOfLane = (nodes: Lane, laneId: string): boolean =>
  nodes.flatMap(branchesOf).some(({ id, lane }) => id === laneId || placeOfLane(lane, laneId))

/** The step with ids of its own, also within its branches. */
export function copyNode(node: WorkflowNode): WorkflowNode {
  const id = crypto.randomUUID()
  return branchesOf(node).reduce<WorkflowNode>(
    (copy, { id: laneId, lane }) => ({
      ...copy,
      config: withBranch(copy, laneId.slice(node.id.length + 1), lane.map(copyNode)),
    }),
    { ...node, id },
  )
}
