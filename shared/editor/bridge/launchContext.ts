import { isNativeShell } from '~/packages/core/boot/nativeShell'

/** How an application that shows an editor within itself has opened the page. */
export type LaunchContext = {
  enabled: boolean
  isNativeWebView: boolean
  device: 'Android' | 'iOS' | null
  /** Whose application it is. */
  brand: string | null
  designId: string | null
  /** Not a number where the address names none that can be read. */
  pageNumber: number | null
}

export type HostWindow = Window & {
  Android?: { trigger?: (message: string) => void }
  webkit?: { messageHandlers?: { main?: { postMessage: (message: object) => void } } }
}

const devices: Record<string, LaunchContext['device']> = { android: 'Android', app: 'iOS' }

/** Windows of installed parts of our own bear a mark of the same name (`app/src/installed/`). */
const ownMarks = ['1', 'mail', 'centre']

export function readLaunchContext(query = new URLSearchParams(location.search), openDesignId?: string): LaunchContext {
  const host: HostWindow = window
  const device = devices[query.get('mobile') ?? ''] ?? null
  const named = query.get('app')
  const app = named && !ownMarks.includes(named) ? named : null
  const page = query.get('page')
  const enabled = device !== null || app !== null
  // Styles can follow it.
  if (enabled) document.documentElement.dataset.platform = 'mobile'
  return {
    enabled,
    isNativeWebView: isNativeShell() || Boolean(host.Android ?? host.webkit?.messageHandlers?.main),
    device,
    brand: app ?? (device && 'glimmora'),
    designId: query.get('design') ?? openDesignId ?? null,
    pageNumber: page === null ? null : Number.parseInt(page, 10),
  }
}
