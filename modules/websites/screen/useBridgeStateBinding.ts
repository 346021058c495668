import { useEffect, useRef } from 'react'
import type { AppBridge, WebsiteState } from './appBridge'

type Open = { builder: () => object | undefined; save: () => unknown; designId: string; designName?: string }

/** Lends the open site to the application around it for as long as it is shown. */
export function useBridgeStateBinding(bridge: AppBridge | undefined, open: Open): void {
  const latest = useRef(open)
  useEffect(() => {
    latest.current = open
  })
  useEffect(() => {
    if (!bridge) return undefined
    const state: WebsiteState = {
      get _gjsEditor() {
        return latest.current.builder() ?? null
      },
      get _save() {
        return latest.current.save
      },
      get _designId() {
        return latest.current.designId
      },
      get _designName() {
        return latest.current.designName ?? ''
      },
    }
    bridge.bindState(state)
    return () => bridge.unbindState()
  }, [bridge])
}
