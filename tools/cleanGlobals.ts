import { afterEach, vi } from 'vitest'

// Test files share one process: the next one may ask the backend before its first test begins.
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})
