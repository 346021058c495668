import type { WorkspaceRole } from '~/packages/core/rights/roles'

/** What administrators may make of people. Only an owner makes owners. */
export const offeredRoles = [
  'admin',
  'editor',
  'viewer',
  'group_admin',
  'group_contributor',
  'hr_admin',
  'billing_admin',
  'auditor',
  'api_user',
] satisfies WorkspaceRole[]
