import { createObservable } from '~/shared/editor/observable'
import type { BridgeState } from './bridgeState'
import { readLaunchContext } from './launchContext'

/** What editors know of the link to an application that shows us within itself. */
export type BridgeSide = {
  bindState: (state: BridgeState) => void
  unbindState: () => void
  /** Tells the application of a change. */
  propagate: (facade: string, action: string, data?: object) => void
}

export const appBridge = createObservable<BridgeSide | undefined>(undefined)

let isAsked = false

/**
 * Makes the link where the address asks for it, which it may do at the first page or at that of the editor. Pages within other
 * pages get none, so that it is reached by the application alone.
 */
export function openAppBridge(): void {
  if (isAsked || window.parent !== window) return
  const [launched] = performance.getEntriesByType('navigation')
  const first = URL.parse(launched?.name ?? '')?.searchParams
  if (!readLaunchContext().enabled && !(first && readLaunchContext(first).enabled)) return
  isAsked = true
  import('./AppBridge').then(
    ({ AppBridge }) => {
      const bridge = new AppBridge()
      bridge.publish()
      appBridge.set(bridge)
    },
    () => (isAsked = false),
  )
}
