import type { WorkspaceRole } from '~/packages/core/rights/roles'

/** What administrators may make of people. Only an owner makes owners. */
export const offeredRoles: WorkspaceRole[] = ['admin', 'editor', 'viewer', 'hr_admin', 'billing_admin', 'auditor']
