import { normalizeRole, type WorkspaceRole } from './roles'

export const moduleKeys = [
  'assets',
  'knowledge',
  'crm',
  'marketing',
  'sales',
  'support',
  'hr',
  'finance',
  'projects',
  'esignature',
  'website',
  'ai',
  'retail',
  'create',
  'members',
  'admin',
] as const
export type ModuleKey = (typeof moduleKeys)[number]

/** From no access to all of it. */
export const accessLevels = ['none', 'view', 'contribute', 'manage', 'admin'] as const
export type AccessLevel = (typeof accessLevels)[number]

export type ModulePermissions = Record<ModuleKey, AccessLevel>
/** Levels as they are stored: some keys only, and perhaps unknown ones. */
export type StoredLevels = { [module: string]: unknown } | null | undefined

export function isLevelAtLeast(level: AccessLevel, least: AccessLevel): boolean {
  return accessLevels.indexOf(level) >= accessLevels.indexOf(least)
}

const levelOf = (value: unknown): AccessLevel | undefined => accessLevels.find((level) => level === value)

export function defaultModulePermissions(given: StoredLevels = {}): ModulePermissions {
  const levels = moduleKeys.map((key) => [key, levelOf(given?.[key]) ?? 'none'])
  return Object.fromEntries(levels) as ModulePermissions
}

const open: Partial<ModulePermissions> = { assets: 'view', knowledge: 'view', projects: 'view', crm: 'view' }
const all = (level: AccessLevel, ...except: ModuleKey[]): Partial<ModulePermissions> =>
  Object.fromEntries(moduleKeys.filter((key) => !except.includes(key)).map((key) => [key, level]))
const contributor = all('contribute', 'finance', 'hr', 'members', 'admin')

/** What a role gives by itself; the database decides by the same table. */
const roleDefaults: Record<WorkspaceRole, Partial<ModulePermissions>> = {
  owner: all('admin'),
  admin: all('admin'),
  editor: contributor,
  department_admin: contributor,
  hr_admin: { ...contributor, hr: 'manage' },
  billing_admin: { ...contributor, finance: 'manage' },
  auditor: all('view', 'members', 'admin'),
  viewer: open,
  group_admin: open,
  group_contributor: open,
  api_user: open,
}

/** Apps whose own level can raise that of their module. */
export const moduleApps: Partial<Record<ModuleKey, string[]>> = {
  assets: ['brand-studio', 'brand-portals', 'brand-insights'],
  crm: ['phone'],
  marketing: ['ads', 'websites'],
  support: ['forms'],
  hr: ['hr', 'payroll', 'time-attendance', 'recruitment', 'safety'],
  finance: ['ops', 'equity'],
  projects: ['workflows'],
  website: ['websites'],
  retail: ['epos', 'kitchen-tables', 'ordering', 'loyalty'],
  create: ['glinto', 'events', 'recordings'],
}

type Sources = {
  role: string | null | undefined
  /** Of the person's custom role. */
  base?: StoredLevels
  /** Of the workspace, for everyone in it. */
  moduleDefaults?: StoredLevels
  appOverrides?: StoredLevels
  /** The person's own. */
  overrides?: StoredLevels
}

/** A member's level in each module: their own, else the workspace's, else that of a custom role, else of the role. */
export function resolveModulePermissions(sources: Sources): ModulePermissions {
  const role = normalizeRole(sources.role) ?? 'viewer'
  const levels = defaultModulePermissions(roleDefaults[role])
  for (const key of moduleKeys) {
    for (const given of [sources.base, sources.moduleDefaults, sources.overrides]) {
      levels[key] = levelOf(given?.[key]) ?? levels[key]
    }
    for (const app of moduleApps[key] ?? []) {
      const raised = levelOf(sources.appOverrides?.[app])
      if (raised && isLevelAtLeast(raised, levels[key])) levels[key] = raised
    }
  }
  // Or nobody could give them back.
  return role === 'owner' ? { ...levels, members: 'admin', admin: 'admin' } : levels
}
