import { expect, it } from 'vitest'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { searchSettings } from './searchSettings'

const index = [
  { title: 'Profile', keywords: ['name', 'photo'] },
  { title: 'Team', keywords: ['invitations'], minRole: 'admin' as const },
  { title: 'Workspace', minRole: 'owner' as const },
  { title: 'Departments', moduleKey: 'CRM' },
]

it.each<[WorkspaceRole | undefined, string[], string, string[]]>([
  ['viewer', [], '', ['Profile']],
  [undefined, ['crm'], ' ', ['Profile', 'Departments']],
  ['admin', [], '', ['Profile', 'Team']],
  ['owner', ['crm_sales'], '', ['Profile', 'Team', 'Workspace', 'Departments']],
  ['admin', [], ' INVITATION', ['Team']],
  ['viewer', [], 'invitation', []],
])('shows %s with %j what fits "%s"', (role, modules, query, titles) => {
  expect(searchSettings(modules, query, role, index).map(({ title }) => title)).toEqual(titles)
})
