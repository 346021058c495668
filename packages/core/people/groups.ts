import { text, type Text } from '~/packages/core/text'

/** What a person is in a group: an admin runs it, a contributor edits what is restricted to it. */
export type GroupRole = 'admin' | 'contributor' | 'member'

export const groupRoleLabels: Record<GroupRole, Text> = {
  admin: text('common:groupRoles.admin', 'Group admin'),
  contributor: text('common:groupRoles.contributor', 'Contributor'),
  member: text('common:groupRoles.member', 'Member'),
}

export const groupRole = (role: string | null | undefined): GroupRole =>
  role === 'admin' || role === 'contributor' ? role : 'member'

/** Among several groups the strongest role counts. */
export function strongestRole(roles: (string | null)[]): GroupRole | null {
  const held = roles.map(groupRole)
  return (['admin', 'contributor', 'member'] as const).find((role) => held.includes(role)) ?? null
}

export type ContentRights = { canView: boolean; canCreate: boolean; canEdit: boolean; canDelete: boolean }

/** What may be done with content of some groups. Without groups it is everyone's to see and the administrators' to change. */
export function groupRights(isAdmin: boolean, isGlobal: boolean, role: GroupRole | null): ContentRights {
  const canEdit = isAdmin || (!isGlobal && (role === 'admin' || role === 'contributor'))
  return {
    canView: isAdmin || isGlobal || role !== null,
    canCreate: canEdit,
    canEdit,
    canDelete: isAdmin || (!isGlobal && role === 'admin'),
  }
}

/** Roles that change content which belongs to no group. */
const contentRoles = ['editor', 'hr_admin', 'department_admin', 'billing_admin']

export type ItemRights = { canEdit: boolean; canDelete: boolean; canMove: boolean; canArchive: boolean }

/** What may be done with one item that is shown to some groups, or to all. */
export function itemRights(
  role: string | undefined,
  isAdmin: boolean,
  isGlobal: boolean,
  held: GroupRole | null,
): ItemRights {
  const isFree = isAdmin || (isGlobal ? contentRoles.includes(role ?? '') : held === 'admin')
  return {
    canEdit: isFree || (!isGlobal && held === 'contributor'),
    canDelete: isFree,
    canMove: isFree,
    canArchive: isFree,
  }
}
