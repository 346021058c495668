/*
 * Checks how a level is resolved from role, stored levels and apps, and that the database reaches
 * the same answers. Only the comparison with member_level needs a database; the other tests call
 * plain functions.
 */
import { expect, it } from 'vitest'
import { member } from '~/tools/testPeople'
import { accessLevels, resolveModulePermissions } from './modulePermissions'
import { isRoleAtLeast, normalizeRole, workspaceRoles } from './roles'

// Every case is judged by its level for crm. An unknown role counts as viewer, which gives view,
// and stored values that are no level, such as 7, are passed over.
it.each([
  ['the role alone', { role: 'editor' }, 'contribute'],
  ['a role nobody knows', { role: 'pirate' }, 'view'],
  [
    'the workspace before the custom role',
    { role: 'editor', base: { crm: 'manage' }, moduleDefaults: { crm: 'view' } },
    'view',
  ],
  ['their own before all', { role: 'viewer', moduleDefaults: { crm: 'none' }, overrides: { crm: 'manage' } }, 'manage'],
  ['an app that raises', { role: 'viewer', appOverrides: { phone: 'manage' } }, 'manage'],
  ['an app that would lower', { role: 'admin', appOverrides: { phone: 'view' } }, 'admin'],
  ['nothing from what cannot be read', { role: 'editor', overrides: { crm: '', members: 7 } }, 'contribute'],
])('takes a level from %s', (_, sources, level) => {
  expect(resolveModulePermissions(sources).crm).toBe(level)
})

it('never takes members and settings from an owner', () => {
  const closed = { members: 'none', admin: 'none', crm: 'none' }
  const levels = resolveModulePermissions({ role: 'owner', moduleDefaults: closed, overrides: closed })
  // Only members and admin are restored for an owner, so crm stays closed.
  expect(levels).toMatchObject({ members: 'admin', admin: 'admin', crm: 'none' })
})

it('offers exactly what the database grants', async () => {
  const maya = await member('maya')
  const modules = ['crm', 'sales', 'finance', 'hr', 'members'] as const
  // Here phone lifts a viewer's crm from view to contribute, while none for ops must not lower
  // finance.
  const cases = workspaceRoles.flatMap((role) =>
    modules.map((module) => ({
      role,
      module,
      workspace: { sales: 'view' },
      apps: { phone: 'contribute', ops: 'none' },
    })),
  )
  const answers = await Promise.all(
    cases.map(({ role, module, workspace, apps }) =>
      maya.rpc('member_level', { role, module, own: {}, workspace, custom: {}, apps }).throwOnError(),
    ),
  )
  const offered = cases.map(
    ({ role, module, workspace, apps }) =>
      resolveModulePermissions({ role, moduleDefaults: workspace, appOverrides: apps })[module],
  )
  // Promise.all keeps the order of the cases, so both lists match by position.
  expect(answers.map((answer) => answer.data)).toEqual(offered)
  // The cases must between them produce every access level, or the comparison would prove less
  // than it seems.
  expect(new Set(offered).size).toBe(accessLevels.length)
})

it('knows a role however it is written, and its place among the others', () => {
  expect(normalizeRole(' HR-Admin ')).toBe('hr_admin')
  expect(normalizeRole('')).toBeUndefined()
  expect(isRoleAtLeast('billing_admin', 'editor')).toBe(true)
  expect(isRoleAtLeast('hr_admin', 'admin')).toBe(false)
  // A missing role ranks below even the viewer.
  expect(isRoleAtLeast(undefined, 'viewer')).toBe(false)
})
