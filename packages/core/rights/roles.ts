import { text, type Text } from '~/packages/core/text'

export const workspaceRoles = [
  'owner',
  'admin',
  'editor',
  'viewer',
  'group_admin',
  'group_contributor',
  'api_user',
  'billing_admin',
  'auditor',
  'hr_admin',
  'department_admin',
] as const
export type WorkspaceRole = (typeof workspaceRoles)[number]

export const roleLabels: Record<WorkspaceRole, Text> = {
  owner: text('common:roles.owner', 'Owner'),
  admin: text('common:roles.admin', 'Admin'),
  editor: text('common:roles.editor', 'Editor'),
  viewer: text('common:roles.viewer', 'Viewer'),
  group_admin: text('common:roles.group_admin', 'Group admin'),
  group_contributor: text('common:roles.group_contributor', 'Group contributor'),
  api_user: text('common:roles.api_user', 'API user'),
  billing_admin: text('common:roles.billing_admin', 'Billing admin'),
  auditor: text('common:roles.auditor', 'Auditor'),
  hr_admin: text('common:roles.hr_admin', 'HR admin'),
  department_admin: text('common:roles.department_admin', 'Department admin'),
}

/** The role that a stored text means, however it is written. */
export function normalizeRole(role: string | null | undefined): WorkspaceRole | undefined {
  const name = role
    ?.trim()
    .toLowerCase()
    .replace(/[\s-]+/g, '_')
  return workspaceRoles.find((known) => known === name)
}

/** Roles that hold within groups: whoever is in none has no more than what is open to everybody. */
export const needsGroups = (role: string | null | undefined): boolean =>
  ['group_admin', 'group_contributor'].includes(normalizeRole(role) ?? '')

/** Roles beside the line from viewer to owner stand where their general rights put them. */
const ranks: Record<WorkspaceRole, number> = {
  owner: 4,
  admin: 3,
  editor: 2,
  hr_admin: 2,
  billing_admin: 2,
  department_admin: 2,
  viewer: 1,
  group_admin: 1,
  group_contributor: 1,
  auditor: 1,
  api_user: 1,
}

export const roleRank = (role: string | null | undefined): number => {
  const known = normalizeRole(role)
  return known ? ranks[known] : 0
}

export function isRoleAtLeast(role: string | null | undefined, least: WorkspaceRole): boolean {
  return roleRank(role) >= ranks[least]
}
