import type { AccessLevel, ModuleKey } from './modulePermissions'

/** What a member may do, by name, and the level in a module that it takes. A new permission is a line here. */
export const permissions = {
  manage_members: ['members', 'manage'],
  manage_workspace: ['admin', 'manage'],
  manage_email_accounts: ['admin', 'manage'],
  manage_finance: ['finance', 'manage'],
  manage_hr: ['hr', 'manage'],
  view: ['assets', 'view'],
  upload: ['assets', 'contribute'],
  edit: ['assets', 'contribute'],
  delete: ['assets', 'contribute'],
  share: ['assets', 'contribute'],
} satisfies Record<string, [module: ModuleKey, level: AccessLevel]>

export type Permission = keyof typeof permissions
