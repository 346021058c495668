import { useSyncExternalStore } from 'react'

function watch(onChange: () => void) {
  const observer = new MutationObserver(onChange)
  observer.observe(document.documentElement, { attributeFilter: ['dir'] })
  return () => observer.disconnect()
}

const read = () => (document.documentElement.dir === 'rtl' ? 'rtl' : 'ltr')

/** Which way the page reads, as its document says. */
export const useReadingDirection = () => useSyncExternalStore(watch, read)
