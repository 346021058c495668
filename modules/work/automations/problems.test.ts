import { expect, it } from 'vitest'
import type { CatalogueItem } from '~/packages/core/automations/catalogueItems'
import type { NodeConfig, NodeType, WorkflowNode } from '~/packages/core/automations/workflowNode'
import { problemsOf } from './problems'

const item = (item_key: string, entity_type: string | null, required: string[] = []): CatalogueItem => ({
  item_key,
  display_name: item_key,
  description: null,
  icon: null,
  entity_type,
  is_system: true,
  context_schema: null,
  params_schema: { fields: required.map((key) => ({ key, label: key, type: 'text', required: true })) },
})
const items = [
  item('deal.won', 'deal'),
  item('file.share', 'guard'),
  item('ask_approval', null),
  item('notify', null, ['title']),
  item('close_task', 'task'),
]
const known = {
  find: (key: string | undefined) => items.find(({ item_key }) => item_key === key),
  fieldsOf: () => [{ key: 'deal.name', label: 'Name', type: 'text' }],
  hasAI: false,
}
const node = (type: NodeType, category: string, config: NodeConfig = {}): WorkflowNode => ({
  id: category,
  type,
  category,
  config,
})
const won = node('trigger', 'deal.won')
const tell = node('action', 'notify', { title: 'Hello' })
const only = (field: string) => node('condition', 'condition', { conditions: [{ field, operator: 'is_empty' }] })

it.each<[string[], WorkflowNode[]]>([
  [['trigger'], []],
  [['action'], [won]],
  [['action'], [won, only('deal.name')]],
  [[], [won, only('deal.name'), tell]],
  [['condition'], [won, only('task.title'), tell]],
  [['setting'], [won, node('action', 'notify', { title: ' ' })]],
  [['gone'], [won, node('action', 'close_task')]],
  [['ai'], [won, tell, node('ai_agent', 'ai_agent', { goal: 'Help', allowed_actions: ['notify'] })]],
  [
    ['choice'],
    [won, node('switch', 'switch', { field: 'deal.name', cases: [{ id: 'a', value: '', lanes: [[tell]] }] })],
  ],
  [['guard'], [node('trigger', 'file.share'), tell]],
  [[], [node('trigger', 'file.share'), node('action', 'ask_approval')]],
])('says %o of what is still missing', (kinds, nodes) => {
  expect(problemsOf(nodes, known).map(({ kind }) => kind)).toEqual(kinds)
})
