/** Who asks for help, and where. */
export type HelpContext = {
  /** "zorvex" unless said otherwise. */
  brandSlug?: string
  isEnterprise?: boolean
  /** Runs the platform. */
  isOperator?: boolean
  role?: string | null
  permissions: Readonly<Record<string, boolean>>
  enabledApps: ReadonlySet<string>
}

/** Who is offered something. Without any of these everyone is. */
export type HelpAudience = {
  isForOperators?: boolean
  hideForEnterprise?: boolean
  availableForBrands?: string[]
  requiredRoles?: readonly string[]
  requiredPermission?: string
  /** One of them must be on. */
  requiredAppIds?: string[]
}

export const administrators = ['owner', 'admin']
export const isAdministrator = ({ role }: HelpContext) => administrators.includes(role ?? '')

export function isOffered(entry: HelpAudience, context: HelpContext): boolean {
  const brand = (context.brandSlug || 'zorvex').toLowerCase()
  const brands = entry.availableForBrands ?? []
  const roles = entry.requiredRoles ?? []
  const apps = entry.requiredAppIds ?? []
  if (entry.isForOperators && !context.isOperator) return false
  if (entry.hideForEnterprise && context.isEnterprise) return false
  if (brands.length > 0 && !brands.some((slug) => slug.toLowerCase() === brand)) return false
  if (roles.length > 0 && !roles.includes(context.role ?? '')) return false
  if (entry.requiredPermission && !context.permissions[entry.requiredPermission]) return false
  return apps.length === 0 || apps.some((app) => context.enabledApps.has(app))
}

/** Apps that help speaks of under one name. */
export const APP_FAMILIES: Record<string, string[]> = {
  ai: ['ai-hub', 'knowledge', 'email', 'meetings', 'phone', 'texting', 'chatbots', 'chat'],
  customers: ['crm', 'sales', 'support'],
  marketing: ['marketing', 'email', 'ads', 'forms', 'social', 'reviews'],
  finance: ['invoicing', 'finance', 'equity', 'payroll'],
  hr: ['hr', 'payroll', 'recruitment', 'leave', 'time-attendance'],
  operations: ['ops', 'workflows', 'esignature', 'safety', 'compliance', 'approvals'],
  brand: ['brand-studio', 'dam', 'brand-portals', 'brand-insights', 'distribution'],
  create: [
    'editor-design',
    'editor-website',
    'editor-email',
    'editor-presentation',
    'editor-video',
    'editor-pro-design',
    'editor-docs',
    'editor-sheets',
    'editor-photo',
    'editor-whiteboard',
    'glinto',
    'print',
  ],
  retail: ['epos', 'ordering', 'kitchen-tables', 'loyalty', 'events'],
  content: ['content', 'recordings', 'social'],
}

/** The apps that are on, and the families they belong to. */
export function expandAppFamilies(appIds: Iterable<string> | null | undefined): string[] {
  const apps = new Set(appIds)
  const families = Object.keys(APP_FAMILIES).filter(
    (family) => !apps.has(family) && APP_FAMILIES[family]?.some((app) => apps.has(app)),
  )
  return [...[...apps].toSorted(), ...families.toSorted()]
}
