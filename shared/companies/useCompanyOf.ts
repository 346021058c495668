import { useEffect } from 'react'
import { useSelectedEntity } from './useSelectedEntity'

/** Whoever opens a record goes on in its company, so that the list behind it has it, too. The company that is chosen now. */
export function useCompanyOf({ entity_id }: { entity_id: string | null }): string | null {
  const { selectedEntityId, setSelectedEntityId, isLoading } = useSelectedEntity()
  const isElsewhere = !isLoading && entity_id !== null && entity_id !== selectedEntityId
  useEffect(() => {
    if (isElsewhere) setSelectedEntityId(entity_id)
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- only when the record is opened: then the person may choose another one
  }, [entity_id, isLoading])
  return selectedEntityId
}
