import { normalizeRole, type WorkspaceRole } from './roles'

type Held = { role: string | null; custom_role_id?: string | null }

/** What stands in a role field: the name of a standard role, or the id of one that the workspace made. */
export const heldRole = ({ role, custom_role_id }: Held): string => custom_role_id ?? standardRole(role)

export const standardRole = (role: string | null | undefined): WorkspaceRole => normalizeRole(role) ?? 'viewer'

/** The columns of whoever is given what a role field holds. A role of the workspace's own stands on a standard one. */
export function roleColumns(choice: string): { role: string; custom_role_id: string | null } {
  const isStandard = normalizeRole(choice) !== undefined
  return isStandard ? { role: choice, custom_role_id: null } : { role: 'viewer', custom_role_id: choice }
}
