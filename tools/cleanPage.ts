import { cleanup } from '@testing-library/react'
import { afterEach, vi } from 'vitest'

// Test files share one process: a sign-in in one would reach the pages of the others as if these were its tabs.
Reflect.deleteProperty(globalThis, 'BroadcastChannel')

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  document.body.replaceChildren()
  for (const { attributes } of [document.documentElement, document.body]) {
    for (const name of Array.from(attributes, (attribute) => attribute.name)) attributes.removeNamedItem(name)
  }
  for (const style of document.head.querySelectorAll('style')) style.remove()
  localStorage.clear()
  sessionStorage.clear()
})
