import { useSyncExternalStore } from 'react'

function subscribe(onChange: () => void) {
  document.addEventListener('fullscreenchange', onChange)
  return () => document.removeEventListener('fullscreenchange', onChange)
}

const toggle = () =>
  void (document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen())

/** Whether the design fills the whole display. Phones without that way have no button for it. */
export function useFullscreen() {
  const isPresenting = useSyncExternalStore(subscribe, () => document.fullscreenElement !== null)
  return { isPresenting, togglePresenting: document.fullscreenEnabled ? toggle : undefined }
}
