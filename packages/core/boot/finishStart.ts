import { startedEvent } from '~/packages/db/firstQuiet'
import { localText, tabText } from '~/packages/db/textStore'
import { bootErrorKey, healCountKey, panelReloadsKey } from './bootContract'
import { markNativeShell } from './nativeShell'

/** Tells the scripts of the page document that the application is on screen, so that a later release can heal again. */
export function finishStart(): void {
  window.__appMounted = true
  dispatchEvent(new Event(startedEvent))
  tabText.remove(healCountKey)
  tabText.remove(panelReloadsKey)
  localText.remove(bootErrorKey)
  markNativeShell()
}
