import type { Editor } from 'grapesjs'
import { useEffect, useRef, useState } from 'react'
import type { WebsiteState } from '~/shared/editor/bridge/bridgeState'
import { useAppBridgeState } from '~/shared/editor/bridge/useAppBridgeState'

type Open = {
  builder: () => Editor | undefined
  save: () => unknown
  addBlock: (id: string) => void
  history: WebsiteState['_history']
  /** Stays the same. */
  onChange: (listener: () => void) => () => void
  designId: string
  designName?: string
}

export function WebsiteBridge(open: Open) {
  useBridgeStateBinding(open)
  return null
}

/** Lends the open site to the application around it for as long as it is shown. */
function useBridgeStateBinding(open: Open): void {
  const latest = useRef(open)
  useEffect(() => {
    latest.current = open
  })
  const [state] = useState((): WebsiteState => ({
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
    get _addBlock() {
      return latest.current.addBlock
    },
    get _history() {
      return latest.current.history
    },
  }))
  useAppBridgeState(state, open.onChange)
}
