/** What the page asked the phone for, such as "Share.share". */
export type Asked<Given = unknown> = { what: string; given?: Given }

declare global {
  interface Window {
    /** The phone that stands in for a real one. */
    phone?: { asked: Asked[]; tell: (event: string, news?: object) => void }
  }
}

/**
 * Stands in for the phone application: an Android phone with bars, which lends its parts to the page and notes what it is asked
 * for. It is put into pages before they start, so that it may use nothing outside of itself.
 */
export function phoneShell(): void {
  type Listener = (news: object) => void
  const asked: Asked[] = []
  const listeners = new Map<string, Set<Listener>>()
  /** Told while nobody listened, as by a tap that opens the application. */
  const waiting = new Map<string, object>()
  const note = (what: string, given?: unknown) => {
    asked.push({ what, given })
    window.parent.postMessage({ asked: { what, given: JSON.stringify(given)?.slice(0, 200) } }, location.origin)
  }
  const tell = (event: string, news: object = {}) => {
    const heard = listeners.get(event)
    if (!heard?.size) waiting.set(event, news)
    for (const listener of heard ?? []) listener(news)
  }
  const addListener = async (event: string, listener: Listener) => {
    listeners.set(event, (listeners.get(event) ?? new Set<Listener>()).add(listener))
    const news = waiting.get(event)
    waiting.delete(event)
    if (news) setTimeout(() => listener(news))
    return { remove: async () => void listeners.get(event)?.delete(listener) }
  }
  const plugin = (name: string, answers: Record<string, object>) => ({
    addListener,
    ...Object.fromEntries(
      Object.entries(answers).map(([operation, answer]) => [
        operation,
        async (given?: unknown) => {
          note(`${name}.${operation}`, given)
          if (operation === 'register') tell('registration', { value: 'trial-token' })
          return answer
        },
      ]),
    ),
  })
  const picture = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='
  const Plugins = {
    App: plugin('App', { exitApp: {}, getInfo: { version: '1.0' } }),
    Browser: plugin('Browser', { open: {} }),
    CapacitorUpdater: plugin('CapacitorUpdater', {
      current: { bundle: { id: 'builtin', version: 'trial' } },
      getLatest: {},
    }),
    Device: plugin('Device', { getId: { identifier: 'trial' }, getInfo: { osVersion: '15' } }),
    Filesystem: plugin('Filesystem', { writeFile: { uri: 'file:///cache/file' }, readFile: { data: picture } }),
    PushNotifications: plugin('PushNotifications', {
      checkPermissions: { receive: 'granted' },
      requestPermissions: { receive: 'granted' },
      register: {},
    }),
    Share: plugin('Share', { share: {} }),
    ShareTarget: plugin('ShareTarget', {}),
  }
  const dialog = (name: string) => (percent?: number) => note(`OtaGuard.${name}`, percent)
  Object.assign(window, {
    phone: { asked, tell },
    Capacitor: { Plugins, isNativePlatform: () => true, getPlatform: () => 'android' },
    OtaGuard: {
      showProgress: dialog('showProgress'),
      showFailed: dialog('showFailed'),
      showSkip: dialog('showSkip'),
      hide: dialog('hide'),
    },
    __capSafeAreaTop: 32,
    __capSafeAreaBottom: 48,
  })
}
