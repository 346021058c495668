import { useSyncExternalStore } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { type LegalEntity, primaryCompany } from './companies'
import { useWorkspaceEntities } from './useWorkspaceEntities'

const keyOf = (workspaceId: string) => `zorvex:company:${workspaceId}`
const listeners = new Set<() => void>()

function follow(listener: () => void) {
  listeners.add(listener)
  window.addEventListener('storage', listener)
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}

/** The one that is chosen; one that is gone gives way to the primary company, which stands first. */
export const chosenCompany = (companies: LegalEntity[], id: string | null): LegalEntity | null =>
  companies.find((company) => company.id === id) ?? primaryCompany(companies) ?? null

/** The company whose records a page shows. Each workspace remembers its own, in this browser. */
export function useSelectedEntity() {
  const workspaceId = useWorkspaceId()
  const { entities, isLoading } = useWorkspaceEntities()
  const kept = useSyncExternalStore(follow, () => (workspaceId ? localText.get(keyOf(workspaceId)) : null))
  const selectedEntity = chosenCompany(entities, kept)
  const setSelectedEntityId = (id: string | null) => {
    if (!workspaceId) return
    if (id) localText.set(keyOf(workspaceId), id)
    else localText.remove(keyOf(workspaceId))
    for (const listener of listeners) listener()
  }
  return {
    entities,
    isLoading,
    /** Known before the companies are loaded, so that no page waits for them. */
    selectedEntityId: isLoading ? kept : (selectedEntity?.id ?? null),
    setSelectedEntityId,
    selectedEntity,
    setSelectedEntity: (company: LegalEntity | null) => setSelectedEntityId(company?.id ?? null),
  }
}
