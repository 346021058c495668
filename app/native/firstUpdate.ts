import { nativeSettings } from './nativeSettings'
import { plugins, type Updater } from './shell'

type Action = 'progress' | 'failed' | 'skippable' | 'hide'

/** The dialog is drawn by the application: on an iPhone it takes messages, on Android it is called. */
type DialogWindow = Window & {
  webkit?: { messageHandlers?: { otaGuard?: { postMessage: (message: object) => void } } }
  OtaGuard?: Partial<Record<'showProgress' | 'showFailed' | 'showSkip' | 'hide', (percent?: number) => void>>
  __otaGuardRetry?: () => Promise<void>
  __otaGuardSkip?: () => void
}

const doneKey = '__ota_install_guard_done'
const [skippableAfter, appliedWithin] = [60_000, 20_000]
const dialog: DialogWindow = window

function tell(action: Action, percent = 0): void {
  try {
    const handler = dialog.webkit?.messageHandlers?.otaGuard
    if (handler) return handler.postMessage({ action, percent })
    const { OtaGuard } = dialog
    // Called on their object, which the phone asks for.
    if (action === 'progress') OtaGuard?.showProgress?.(percent)
    else if (action === 'failed') OtaGuard?.showFailed?.()
    else if (action === 'skippable') OtaGuard?.showSkip?.()
    else OtaGuard?.hide?.()
  } catch {
    // Without the dialog the update goes on unseen.
  }
}

function isDone(): boolean {
  try {
    return localStorage.getItem(doneKey) === nativeSettings.version
  } catch {
    return true
  }
}

/** Shows the first update of a fresh install, and lets the person go on once it is applied, not needed, or left for later. */
export function watchFirstUpdate(): void {
  const updater = plugins().CapacitorUpdater
  if (window.__APP_CONFIG__?.ota?.enabled !== true || !updater?.addListener || isDone()) return
  updater.current().then(
    ({ bundle }) => {
      if (!bundle || bundle.id === 'builtin') return followUpdate(updater)
      markDone()
      return tell('hide')
    },
    () => undefined,
  )
}

function markDone(): void {
  try {
    localStorage.setItem(doneKey, nativeSettings.version)
  } catch {
    // It is looked for once more at the next start.
  }
}

function followUpdate(updater: Updater): void {
  let isReleased = false
  let hasStarted = false
  let skipTimer: ReturnType<typeof setTimeout> | undefined
  let applyTimer: ReturnType<typeof setTimeout> | undefined

  /** For good: later downloads go on in the background. */
  function release(): void {
    isReleased = true
    clearTimeout(skipTimer)
    clearTimeout(applyTimer)
    markDone()
    tell('hide')
  }
  const fail = () => (isReleased ? undefined : tell('failed'))

  updater.addListener('download', ({ percent = 0 }) => {
    if (isReleased) return
    if (!hasStarted) skipTimer = setTimeout(() => (isReleased ? undefined : tell('skippable')), skippableAfter)
    hasStarted = true
    tell('progress', percent)
  })
  updater.addListener('downloadComplete', () => {
    if (isReleased) return
    tell('progress', 100)
    clearTimeout(applyTimer)
    // The application reloads the page by itself.
    applyTimer = setTimeout(release, appliedWithin)
  })
  updater.addListener('noNeedUpdate', release)
  // The shipped release is ready a few seconds into a start, while the new one still arrives.
  updater.addListener('appReady', () => (hasStarted ? undefined : release()))
  updater.addListener('downloadFailed', fail)
  updater.addListener('updateFailed', fail)

  dialog.__otaGuardSkip = release
  dialog.__otaGuardRetry = async () => {
    tell('progress', 0)
    try {
      const latest = await updater.getLatest()
      if (!latest?.url) return release()
      const { url, version, checksum } = latest
      const bundle = await updater.download({ url, version, checksum })
      // Whoever has skipped it meanwhile works by now: changing the release would take the page away.
      if (!isReleased) await updater.set({ id: bundle.id })
    } catch {
      fail()
    }
  }
}
