import { localText, tabText } from '~/packages/db/textStore'

const markerKey = 'zorvex:window_app'

/** Where each installed part begins, by the mark that its manifest puts into the address. */
const starts: Record<string, string> = {
  '1': '/chat?app=1',
  mail: '/intelligence/mail?app=mail',
  centre: '/centre?app=centre',
}

type AppWindow = {
  pathname: string
  search: string
  isStandaloneDisplay: boolean
  windowAppMarker: string | null
  /** Set by the mail application before it had a manifest of its own. */
  legacyMailFlag: boolean
}

/** The page that a window of an installed part shows instead of Home, which belongs to the whole application. */
export function standaloneAddress(window: AppWindow): string | undefined {
  const { pathname, isStandaloneDisplay, windowAppMarker, legacyMailFlag } = window
  const marker = windowAppMarker ?? (legacyMailFlag ? 'mail' : '')
  return isStandaloneDisplay && ['/', '/home'].includes(pathname) ? starts[marker] : undefined
}

/** Whether this is the window of the installed application, and no browser's. */
export const isStandalone = () =>
  matchMedia('(display-mode: standalone)').matches || Reflect.get(navigator, 'standalone') === true

const installedKey = 'zorvex:installed'

/** Tabs of the same browser cannot see that it is installed; they only know what its window wrote down. */
export function rememberInstalled(): void {
  if (isStandalone()) localText.set(installedKey, '1')
}
export const wasInstalled = (): boolean => localText.get(installedKey) !== null

/** Keeps the window of an installed part on its own pages, also after a sign-in or a restart. */
export function routeStandaloneAppWindow(): void {
  try {
    const { pathname, search } = location
    const marker = new URLSearchParams(search).get('app')
    // Sign-in pages name other applications in the same place.
    if (marker && starts[marker] && !pathname.startsWith('/auth')) tabText.set(markerKey, marker)
    const address = standaloneAddress({
      pathname,
      search,
      isStandaloneDisplay: isStandalone(),
      windowAppMarker: tabText.get(markerKey),
      legacyMailFlag: localText.get('zorvex-mail-app') === '1',
    })
    if (address) history.replaceState(history.state, '', address)
  } catch {
    // The page opens where it was asked for.
  }
}
