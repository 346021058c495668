import { useSyncExternalStore } from 'react'
import { workUnderWay } from '~/packages/core/boot/workUnderWay'

/** A thin frame around the window that moves while the editor exports or its AI works. */
export function EditorActivityBar() {
  const isBusy = useSyncExternalStore(workUnderWay.subscribe, workUnderWay.get)
  return (
    <div
      aria-hidden
      data-busy={isBusy || undefined}
      className="editor-activity pointer-events-none fixed inset-0 z-progress"
    />
  )
}
