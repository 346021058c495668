import { useSyncExternalStore } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'

/** Everybody, the people of one company, or those who belong to none yet. */
export type HrCompany = 'all' | 'unassigned' | (string & {})

/** Of whom nobody knows where they belong shows only where everybody does. */
export const isInCompany = (company: HrCompany, entityId: string | null | undefined): boolean =>
  company === 'all' || (company === 'unassigned' ? entityId === null : entityId === company)

const keyOf = (workspaceId: string) => `zorvex:hr_company:${workspaceId}`
const listeners = new Set<() => void>()

function follow(listener: () => void) {
  listeners.add(listener)
  window.addEventListener('storage', listener)
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}

/** Whose people the pages of HR show. Each workspace remembers its own choice, in this browser. */
export function useHrCompany(): [HrCompany, (company: HrCompany) => void] {
  const workspaceId = useWorkspaceId()
  const kept = useSyncExternalStore(follow, () => (workspaceId ? localText.get(keyOf(workspaceId)) : null))
  return [
    kept ?? 'all',
    (company) => {
      if (!workspaceId) return
      if (company === 'all') localText.remove(keyOf(workspaceId))
      else localText.set(keyOf(workspaceId), company)
      for (const listener of listeners) listener()
    },
  ]
}
