import { expect, it } from 'vitest'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { branchesOf, changeNode, copyNode, insertNode, mainLane, moveNode, removeNode } from './lanes'

const act = (id: string): WorkflowNode => ({ id, type: 'action', category: 'notify', config: {} })
const start: WorkflowNode = { id: 'start', type: 'trigger', category: 'tasks.task.created', config: {} }
const fork: WorkflowNode = {
  id: 'fork',
  type: 'condition',
  category: 'condition',
  config: { branch_mode: true, true_lanes: [[act('yes')]], false_lanes: [] },
}
const steps = [start, act('first'), fork]

/** "start first fork(yes | )" */
const drawn = (nodes: WorkflowNode[]): string =>
  nodes
    .map((node) => {
      const branches = branchesOf(node).map(({ lane }) => drawn(lane))
      return node.id + (branches.length > 0 ? `(${branches.join('|')})` : '')
    })
    .join(' ')

it('puts steps into branches and takes them out again', () => {
  const filled = insertNode(steps, 'fork/false', 0, act('no'))
  expect(drawn(filled)).toBe('start first fork(yes|no)')
  const emptied = removeNode(filled, 'no')
  expect(emptied).toEqual(steps)
})

it.each([
  ['first', 'fork/true', 1, 'start fork(yes first|)'],
  ['yes', mainLane, 1, 'start yes first fork(|)'],
  ['first', mainLane, 3, 'start fork(yes|) first'],
  ['fork', 'fork/true', 0, 'start first fork(yes|)'],
  ['start', mainLane, 2, 'start first fork(yes|)'],
  ['first', mainLane, 0, 'start first fork(yes|)'],
])('moves "%s" to %s %i', (id, lane, place, expected) => {
  expect(drawn(moveNode(steps, id, lane, place))).toBe(expected)
})

it('changes a step within a branch, and copies one with new ids all through', () => {
  const changed = changeNode(steps, 'yes', (node) => ({ ...node, config: { title: 'Hello' } }))
  expect(branchesOf(changed[2]!)[0]?.lane[0]?.config).toEqual({ title: 'Hello' })
  const copy = copyNode(fork)
  const [branch] = branchesOf(copy)
  expect([copy.id, branch?.lane[0]?.id]).not.toContain('fork')
  expect(branch?.lane[0]?.id).not.toBe('yes')
})
