import { useEffect } from 'react'
import { openAppBridge } from './bridgeLink'
import type { BridgeState } from './bridgeState'

/**
 * Lends an open editor to the application around it for as long as it is shown, and tells that of each change. `state` and
 * `follow` stay the same.
 */
export function useAppBridgeState(state: BridgeState, follow: (tell: () => void) => () => void): void {
  useEffect(() => {
    const bridge = openAppBridge()
    if (!bridge) return undefined
    bridge.bindState(state)
    let frame = 0
    // A value that is dragged changes many times in a frame.
    const stop = follow(() => {
      frame ||= requestAnimationFrame(() => {
        frame = 0
        bridge.propagate('editor', 'changed')
      })
    })
    return () => {
      stop()
      cancelAnimationFrame(frame)
      bridge.unbindState()
    }
  }, [state, follow])
}
