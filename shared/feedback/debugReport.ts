import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import type { OmnarSession } from '~/packages/db/omnarSession'
import { getDebugEntries, type DebugLogEntry } from './debugCapture'

export type DebugContext = {
  userId?: string
  workspaceId?: string
  workspaceName?: string
  role?: string
  permissions: Record<string, true>
  featureFlags: Record<string, boolean>
}

type ContextInput = {
  session: OmnarSession | null
  featureFlags: { key: string }[]
  isFeatureEnabled: (key: string) => boolean
}

/** Who was where, and what was switched on for them. */
export function buildDebugContext({ session, featureFlags, isFeatureEnabled }: ContextInput): DebugContext {
  const flags = featureFlags.flatMap(({ key }): [string, boolean][] => {
    try {
      return [[key, isFeatureEnabled(key)]]
    } catch {
      return []
    }
  })
  return {
    userId: session?.user_id,
    workspaceId: session?.tenant_id,
    workspaceName: session?.tenant_name,
    role: session?.role,
    permissions: Object.fromEntries((session?.permissions ?? []).map((name) => [name, true as const])),
    featureFlags: Object.fromEntries(flags),
  }
}

export type DebugReport = {
  generatedAt: string
  url: string
  userAgent: string
  language: string
  online: boolean
  viewport: { width: number; height: number; pixelRatio: number } | null
  screen: { width: number; height: number; colorDepth: number } | null
  performance: { timing: { domReady: number; loadTime: number } | null }
  recentErrors: DebugLogEntry[]
  consoleEntries: DebugLogEntry[]
  context?: DebugContext
  extra?: Record<string, unknown>
}

const isError = ({ level }: DebugLogEntry) => level === 'error' || level === 'exception'

function timing() {
  const [navigation] = performance.getEntriesByType?.('navigation') ?? []
  if (typeof PerformanceNavigationTiming === 'undefined') return null
  if (!(navigation instanceof PerformanceNavigationTiming)) return null
  const { startTime, domContentLoadedEventEnd, loadEventEnd } = navigation
  return { domReady: Math.round(domContentLoadedEventEnd - startTime), loadTime: Math.round(loadEventEnd - startTime) }
}

/** What helps to find a fault: the browser, and what the page has logged lately. */
export function buildDebugReport(context?: DebugContext, extra?: Record<string, unknown>): DebugReport {
  const page = globalThis.window
  const agent = globalThis.navigator
  const consoleEntries = getDebugEntries()
  return {
    generatedAt: new Date().toISOString(),
    url: page ? addressWithoutSecrets(page.location.href) : '',
    userAgent: agent?.userAgent ?? '',
    language: agent?.language ?? '',
    online: agent?.onLine ?? true,
    viewport: page ? { width: page.innerWidth, height: page.innerHeight, pixelRatio: page.devicePixelRatio } : null,
    screen: page?.screen
      ? { width: page.screen.width, height: page.screen.height, colorDepth: page.screen.colorDepth }
      : null,
    performance: { timing: page ? timing() : null },
    recentErrors: consoleEntries.filter(isError).slice(-25),
    consoleEntries,
    context,
    ...(extra && { extra }),
  }
}
