import { useSyncExternalStore } from 'react'

/** The role as which somebody with full access looks at the console, and what it opens. It ends with the page. */
type Preview = { role: string; areas: readonly string[] }

let current: Preview | null = null
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** To look at the console as the role with full access is no preview. */
function setPreviewRole(role: string | null, areas: readonly string[] = []) {
  current = role && role !== 'super_admin' ? { role, areas } : null
  for (const listener of listeners) listener()
}

export function useRolePreview() {
  const preview = useSyncExternalStore(subscribe, () => current)
  return { previewRole: preview?.role ?? null, previewAreas: preview?.areas, setPreviewRole }
}
