import { hostRegistry, isLocalHost, type HostRegistry } from './hostRegistry'

/** Names under the platform's domain that are never a workspace. */
const reservedLabels = [
  'www',
  'app',
  'api',
  'prod-api',
  'auth',
  'admin',
  'mail',
  'cdn',
  'static',
  'assets',
  'status',
  'help',
  'docs',
]
/** Parts of a host that stay when another workspace is opened from it. */
const keptMiddleLabels = ['staging', 'preview', 'sandbox']

export type WorkspaceSubdomain = { slug: string | null; isWorkspaceSubdomain: boolean; hostname: string }

/** The workspace that a host stands for, as "halden" in halden.zorvex.example. */
export function parseWorkspaceSubdomain(
  hostname: string = location.hostname,
  registry: HostRegistry = hostRegistry,
): WorkspaceSubdomain {
  const domains = isLocalHost(hostname) ? [] : [registry.platformDomain, ...registry.brandDomains.keys()]
  for (const domain of domains) {
    if (!domain || !hostname.endsWith(`.${domain}`)) continue
    const slug = hostname.slice(0, -domain.length - 1).split('.')[0] ?? ''
    const isSlug = /^[a-z0-9-]{3,48}$/.test(slug) && !reservedLabels.includes(slug)
    if (isSlug) return { slug, isWorkspaceSubdomain: true, hostname }
  }
  return { slug: null, isWorkspaceSubdomain: false, hostname }
}

/** What is wrong with the address that somebody chose for a workspace; null when it is good. */
export function validateWorkspaceSlug(text: string): string | null {
  const slug = text.toLowerCase().trim()
  if (slug.length < 3) return 'Must be at least 3 characters'
  if (slug.length > 48) return 'Must be 48 characters or fewer'
  if (!/^[a-z0-9]/.test(slug)) return 'Must start with a letter or number'
  if (!/[a-z0-9]$/.test(slug)) return 'Must end with a letter or number'
  if (!/^[a-z0-9-]+$/.test(slug)) return 'Only lowercase letters, numbers, and hyphens'
  return slug.includes('--') ? 'No consecutive hyphens' : null
}

/** What in a workspace's row decides about its host. */
export type HostedWorkspace = {
  slug: string
  platformDomain?: string | null
  subdomainSuffix?: string | null
  isEnterprise?: boolean | null
}

type HostOptions = HostedWorkspace & { tieredEnabled: boolean; preserveMiddleParts?: string[]; currentHost?: string }

export function buildWorkspaceHost(options: HostOptions): string {
  const { slug, subdomainSuffix, isEnterprise, tieredEnabled, preserveMiddleParts = [], currentHost } = options
  const domain = options.platformDomain || hostRegistry.platformDomain
  const here = currentHost?.toLowerCase()
  if (currentHost && here?.startsWith(`${slug.toLowerCase()}.`) && here.endsWith(`.${domain.toLowerCase()}`)) {
    return currentHost
  }
  const kept = preserveMiddleParts.filter((label) => keptMiddleLabels.includes(label))
  const tier = isEnterprise !== true && tieredEnabled ? [subdomainSuffix?.trim() || 'me'] : []
  return [slug, ...(kept.length > 0 ? kept : tier), domain].join('.')
}

/** The labels between a workspace's name and the platform's domain that another workspace's host takes over. */
export function keptHostMiddleLabels(host: string, slug: string | null, domain: string): string[] {
  const labels = host.endsWith(`.${domain}`) ? host.slice(0, -domain.length - 1).split('.') : []
  return labels.filter((label) => label !== slug && keptMiddleLabels.includes(label))
}

type ViewAs = HostedWorkspace & {
  tieredEnabled: boolean
  preserveMiddleParts?: string[]
  workspaceId: string
  workspaceName?: string
  userId?: string
  userName?: string
  path?: string
  returnUrl?: string
  extraParams?: Record<string, string | null | undefined>
}

/** Where a workspace is looked at as one of its members. */
export function buildViewAsUrl(view: ViewAs): string {
  const path = view.path ?? ''
  const url = new URL(`https://${buildWorkspaceHost(view)}${path.startsWith('/') ? path : `/${path}`}`)
  const parameters = {
    viewAs: view.workspaceId,
    viewAsName: view.workspaceName,
    viewAsUserId: view.userId,
    viewAsUserName: view.userId && view.userName,
    viewAsReturn: view.returnUrl,
  }
  for (const [key, value] of Object.entries(parameters)) if (value) url.searchParams.set(key, value)
  for (const [key, value] of Object.entries(view.extraParams ?? {})) {
    if (value !== null && value !== undefined) url.searchParams.set(key, value)
  }
  return url.href
}
